import type { OrderRow } from '../../bills/rows.ts';
import type { BusinessCall } from '../../core/call.ts';
import { refuse } from '../../core/refusal.ts';
import { rentalSessions } from '../rows.ts';
import { LIVE } from '../session.ts';
import { giveBackTime } from './lots.ts';
import { prepaidLots, prepaidUses } from './rows.ts';

/** What goes back of a sale, by its lines. */
type Given = readonly { order_item_id: string }[];

/**
 * Money goes back for prepaid hours, so nobody can play them any more. Who has begun to play them keeps them. Out of a
 * queue, the money has gone: then only what is left of them does.
 */
export function takeBackHours(call: BusinessCall, order: OrderRow): void {
  const { db, now, isFromQueue, publish } = call;
  const sold = db.list(prepaidLots, { order_id: order.id }).filter(({ reversed_at }) => !reversed_at);
  for (const { id, customer_id } of sold) {
    const isPlayed =
      db.first(prepaidUses, { lot_id: id }) ||
      db
        .list(rentalSessions, { status: [...LIVE, 'stopped'], member_customer_id: customer_id })
        .some(
          ({ status, unbilled, kuota_lot_ids }) =>
            (status !== 'stopped' || unbilled) && kuota_lot_ids?.includes(id),
        );
    if (isPlayed && !isFromQueue) refuse(422, 'kuota_not_refundable');
    db.update(prepaidLots, id, { reversed_at: now });
  }
  if (sold.length > 0) publish(order.outlet_id, { kind: 'rental_board_changed' });
}

/** The same where only a part of the bill goes back: never half of what was sold as one. */
export function refundHours(call: BusinessCall, order: OrderRow, lines: Given): void {
  if (!call.db.first(prepaidLots, { order_id: order.id })) return;
  if (lines.length === 0 && !call.isFromQueue) refuse(422, 'kuota_refund_full_line');
  takeBackHours(call, order);
}

/** A bill that is taken back never was: members have the hours again that paid for the time on it. */
export function giveBackHours({ db }: BusinessCall, order: OrderRow): void {
  for (const { id } of db.list(rentalSessions, { order_id: order.id })) giveBackTime(db, id);
}
