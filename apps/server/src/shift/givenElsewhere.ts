import { type PaymentRow, payments, type RefundRow, refunds } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import type { ShiftRow } from './shiftRows.ts';

/**
 * What other outlets have given back of sales of this one, since the last shift here ended: it counts here, though the
 * money left their drawers.
 */
export function givenElsewhere(
  db: Db,
  { outlet_id, opened_at }: ShiftRow,
  until: string | null,
): { payments: PaymentRow[]; refunds: RefundRow[] } {
  if (db.list(outlets, {}, { limit: 2 }).length < 2) return { payments: [], refunds: [] };
  const idsOf = (rows: string, at: string) =>
    db.select<{ id: string }>(
      `SELECT given.id FROM ${rows} given CROSS JOIN orders sold ON sold.id = given.order_id
        JOIN shifts ON shifts.id = given.shift_id
      WHERE given.amount ${rows === 'payments' ? '<' : '>'} 0 AND sold.outlet_id = :outlet_id AND sold.kind IS NULL AND shifts.outlet_id <> :outlet_id
        AND given.${at} <= :until AND given.${at} > COALESCE(
          (SELECT MAX(closed_at) FROM shifts WHERE outlet_id = :outlet_id AND closed_at <= :opened_at), :opened_at)`,
      { outlet_id, opened_at, until: until ?? '9999' },
    );
  return {
    payments: idsOf('payments', 'processed_at').map(({ id }) => db.get(payments, id)),
    refunds: idsOf('refunds', 'created_at').map(({ id }) => db.get(refunds, id)),
  };
}
