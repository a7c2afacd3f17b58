import { addAmounts } from '@meradin/domain/money/amounts';
import { isStanding } from '../../bills/lines.ts';
import { linesOfParty } from '../../bills/party.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders, refunds } from '../../bills/rows.ts';
import type { BusinessCall } from '../../core/call.ts';
import { refuse } from '../../core/refusal.ts';
import type { Db } from '../../core/store/store.ts';
import { isFullyRefunded } from '../../transactions/refundOf.ts';
import { isBilled, priceAt } from '../billTime.ts';
import { LIVE, rentalSessions } from '../rows.ts';
import { giveBackTime, spendLots } from './lots.ts';
import { prepaidLots, prepaidUses } from './rows.ts';

/** What goes back of a sale, by its lines. */
type Given = readonly { order_item_id: string }[];

/**
 * Money goes back for prepaid hours, so nobody can play them any more. Who has begun to play them keeps them, but for
 * those that were bought in the middle of a game: it costs money again. Out of a queue, the money has gone: then only what
 * is left of them does.
 */
export function takeBackHours(call: BusinessCall, order: OrderRow): void {
  const { db, now, isFromQueue, publish } = call;
  const sold = db.list(prepaidLots, { order_id: order.id }).filter(({ reversed_at }) => !reversed_at);
  for (const { id, customer_id, created_at } of sold) {
    const isPlayed =
      db.first(prepaidUses, { lot_id: id }) ||
      db
        .list(rentalSessions, { status: [...LIVE, 'stopped'], member_customer_id: customer_id })
        .some(
          ({ status, unbilled, kuota_lot_ids, started_at }) =>
            (status !== 'stopped' || unbilled) && kuota_lot_ids?.includes(id) && created_at <= started_at,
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

/**
 * Members have the hours again that paid for a game, once nobody has paid for any of its time: the bill was taken back, or
 * its money. Who has paid something else apart keeps that as it is.
 */
export function recountHours({ db, publish }: BusinessCall, order: OrderRow): void {
  const timeOf = (lines: readonly OrderItemRow[]) => lines.filter(({ line_kind }) => line_kind === 'time');
  const games = timeOf(db.list(orderItems, { order_id: order.id })).map((line) => line.rental_session_id);
  const used = [...new Set(games)].filter((id) => id && db.first(prepaidUses, { session_id: id }));
  if (used.length === 0) return;
  const standing = timeOf(linesOfParty(db, order)).filter((line) => isStanding(line) && isPaidFor(db, line));
  for (const id of used) {
    if (!id || standing.some((line) => line.rental_session_id === id)) continue;
    giveBackTime(db, id);
    publish(order.outlet_id, { kind: 'rental_board_changed' });
  }
}

/** The bill of a game stands anew: what had paid for its time does so again. */
export function spendAgain(db: Db, lines: readonly OrderItemRow[]): void {
  for (const id of new Set(lines.map(({ rental_session_id }) => rental_session_id))) {
    const session = db.find(rentalSessions, id);
    if (!session?.kuota_lot_ids?.length || !isBilled(session) || session.stopped_at === null) continue;
    spendLots(db, session, priceAt(db, session, session.stopped_at).kuotaUsed, session.stopped_at);
  }
}

function isPaidFor(db: Db, { id, order_id, line_subtotal }: OrderItemRow): boolean {
  const bill = db.get(orders, order_id);
  // Time that cost nothing beside the hours had no part in the money that went back.
  if (bill.status === 'voided' || line_subtotal === 0) return bill.status !== 'voided';
  const returned = db.list(refunds, { order_id });
  const back = addAmounts(
    returned.flatMap(({ lines }) =>
      lines.filter((line) => line.order_item_id === id).map((line) => line.amount_minor),
    ),
  );
  return !isFullyRefunded(bill, returned) && back < line_subtotal;
}
