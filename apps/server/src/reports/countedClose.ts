import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { movedBefore, undoneSince } from '../books/movedBefore.ts';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';
import type { ShiftRow } from '../shift/shiftRows.ts';
import { isUncounted } from '../shift/uncounted.ts';

/** What a count found against what should have been there; nothing where nobody has counted. */
export function countedClose(db: Db, outlet: Outlet, shift: ShiftRow): DashboardAttention['last_closes'] {
  if (shift.counted_cash === null || isUncounted(shift)) return [];
  const { counted_cash: counted_minor, expected_cash, closed_by_user_id, cashier_user_id } = shift;
  // What has arrived since, or turned out never to have left, explains what the count found.
  const day = businessDate(outlet, shift.closed_at!);
  const { count } = movedBefore(db, { outlets: [outlet], from: day, to: day });
  const expected_minor = (expected_cash ?? 0) + (count.get(shift.id) ?? 0) + undoneSince(db, shift);
  return [
    {
      outlet_id: outlet.id,
      outlet_name: outlet.name,
      closed_at: shift.closed_at!,
      shift_id: shift.id,
      cashier_name: db.find(users, closed_by_user_id ?? cashier_user_id)?.display_name ?? '',
      expected_minor,
      counted_minor,
      variance_minor: counted_minor - expected_minor,
      business_date: businessDate(outlet, shift.opened_at),
    },
  ];
}
