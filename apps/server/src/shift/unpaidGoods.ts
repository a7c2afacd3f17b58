import { type OrderRow, payments, refunds } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import type { Db } from '../core/store/store.ts';
import { goodsAccount, unpaidIn } from '../titipan/goodsAccount.ts';
import type { ShiftRow } from './shiftRows.ts';

export type Owed = ReturnType<typeof unpaidIn>;
export const NOTHING_OWED: Owed = { unpaid: 0, paid: 0 };

/** Of goods that were fetched: what they have left without in this shift, or what came in it for that. */
export function owedIn(
  db: Db,
  { opened_at }: ShiftRow,
  { order, isSoldHere: isNew }: { order: OrderRow; isSoldHere: boolean },
  until: string | null,
): Owed {
  if (!order.titipan) return NOTHING_OWED;
  const { id: order_id, closed_at, status } = order;
  const taken = status === 'voided' && db.first(auditEvents, { order_id, event_type: 'void' });
  const steps = goodsAccount(
    { ...order, closed_at: closed_at!, voided_at: taken ? taken.occurred_at : null },
    db.list(payments, { order_id }),
    db.list(refunds, { order_id }),
  );
  const here = steps.filter(({ at }) => (isNew || at >= opened_at) && (!until || at <= until));
  return unpaidIn(here.map((step) => ({ ...step, isNew })));
}

/** Goods of earlier shifts whose sale was taken back in this one, perhaps without any money. */
export const goodsTakenBack = (db: Db, { outlet_id, opened_at }: ShiftRow, until: string | null): string[] =>
  db
    .select<{ id: string }>(
      `SELECT orders.id FROM audit_events event CROSS JOIN orders ON orders.id = event.order_id
      WHERE event.event_type = 'void' AND event.occurred_at >= :opened_at AND event.occurred_at <= :until
        AND orders.outlet_id = :outlet_id AND orders.titipan IS NOT NULL AND orders.closed_at < :opened_at`,
      { outlet_id, opened_at, until: until ?? '9999' },
    )
    .map(({ id }) => id);
