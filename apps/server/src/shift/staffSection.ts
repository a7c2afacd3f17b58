import { addAmounts } from '@meradin/domain/money/amounts';
import type { OrderRow } from '../bills/rows.ts';
import { staffPayouts } from '../service/commissionRows.ts';
import { staffSumsOfShift } from '../service/staffSums.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSections.ts';

/** What people did and earned in the shift, and what they got out of its drawer. */
export function staffSection(
  { db, shift }: ShiftMoney,
  sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  const paid = addAmounts(
    db
      .list(staffPayouts, { shift_id: shift.id })
      .filter(({ paid_at }) => !until || paid_at <= until)
      .map(({ commission_minor, tips_minor }) => commission_minor + tips_minor),
  );
  const isService = sold.some(({ vertical }) => vertical === 'service');
  return {
    fields: {
      ...(isService && { staff_summary: staffSumsOfShift(db, shift, until) }),
      ...(paid > 0 && { staff_payout_cash_minor: paid }),
    },
    ...(paid > 0 && { cash: { staffPayout: -paid } }),
  };
}
