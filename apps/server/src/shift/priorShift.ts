import type { PriorClosedShift } from '@meradin/wire/shift/shifts';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { lastClosedShiftAt } from './shiftRows.ts';

/** How the outlet's last shift ended. */
export function priorShiftOf(db: Db, outletId: string): PriorClosedShift | null {
  const shift = lastClosedShiftAt(db, outletId);
  if (!shift) return null;
  const nameOf = (id: string | null) => (id && db.find(users, id)?.display_name) || '';
  const counted_cash = shift.counted_cash ?? 0;
  return {
    shift_id: shift.id,
    closed_at: shift.closed_at!,
    cashier_name: nameOf(shift.cashier_user_id),
    closed_by_name: nameOf(shift.closed_by_user_id),
    auto_closed: shift.counted_cash === null,
    opening_float: shift.opening_float,
    counted_cash,
    variance: counted_cash - (shift.expected_cash ?? 0),
    net_sales_pretax: shift.figures?.net_sales_pretax,
  };
}
