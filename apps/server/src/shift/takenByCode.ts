import type { ShiftFigures } from '@meradin/wire/shift/shiftReports';
import { type PaymentRow, payments } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { cameByCode } from '../payment/qrisCharges.ts';

/**
 * What cashiers had to record as other money, since nobody could ask about its code, and what the gateway has told since:
 * whoever compares the sticker's list doesn't find it there, and isn't short of it.
 */
export function takenByCode(db: Db, rows: readonly PaymentRow[]): Pick<ShiftFigures, 'aggregator_by_method'> {
  const sums: Record<string, number> = {};
  for (const { method, amount, returns_payment_id, charges } of rows) {
    if (method === 'cash' || method === 'qris_dynamic') continue;
    const came = returns_payment_id ? db.get(payments, returns_payment_id) : { method, charges };
    if (came.method === method && cameByCode(db, came)) sums[method] = (sums[method] ?? 0) + amount;
  }
  return Object.keys(sums).length > 0 ? { aggregator_by_method: sums } : {};
}
