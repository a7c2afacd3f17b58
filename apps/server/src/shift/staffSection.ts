import { addAmounts } from '@meradin/domain/money/amounts';
import type { OrderRow } from '../bills/rows.ts';
import { staffPayouts } from '../service/commissionRows.ts';
import { hasTeam } from '../service/serviceStaff.ts';
import { staffSumsOfShift } from '../service/staffSums.ts';
import { isUndoneBy, type ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';

/** What people did and earned in the shift, and what they got out of its drawer. */
export function staffSection(
  { db, shift }: ShiftMoney,
  sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  const payouts = db
    .list(staffPayouts, { shift_id: shift.id })
    .filter((payout) => (!until || payout.paid_at <= until) && !isUndoneBy(shift, payout, until));
  const sum = (rows: typeof payouts) =>
    addAmounts(rows.map(({ commission_minor, tips_minor }) => commission_minor + tips_minor));
  const paid = sum(payouts);
  // What went before the drawer was counted for the opening was missing in that count already.
  const fromDrawer = sum(payouts.filter(({ paid_at }) => paid_at >= shift.opened_at));
  // Where one person serves, all of it is theirs.
  const isService = hasTeam(db, shift.outlet_id) && sold.some(({ vertical }) => vertical === 'service');
  return {
    fields: {
      ...(isService && { staff_summary: staffSumsOfShift(db, shift, until) }),
      ...(paid > 0 && { staff_payout_cash_minor: paid }),
    },
    ...(fromDrawer > 0 && { cash: { staffPayout: -fromDrawer } }),
  };
}
