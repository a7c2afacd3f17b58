import { addAmounts, type MoneyMinor } from '../money/amounts.ts';

export interface StaffPayout {
  commission: MoneyMinor;
  tips: MoneyMinor;
  voided: boolean;
}

/** Tips are paid out before commission. */
export function splitPayout(
  amount: MoneyMinor,
  tipsOwed: MoneyMinor,
): Pick<StaffPayout, 'tips' | 'commission'> {
  const paid = Math.max(0, amount);
  const tips = Math.min(paid, Math.max(0, tipsOwed));
  return { tips, commission: paid - tips };
}

/** `owed` is negative, and `overpaid` what it lacks, when a staff member got more than they earned. */
export function staffOwed(
  commissionEarned: MoneyMinor,
  tipsEarned: MoneyMinor,
  tipsCount: boolean,
  payouts: readonly StaffPayout[],
): { earned: MoneyMinor; paid: MoneyMinor; owed: MoneyMinor; overpaid: MoneyMinor } {
  const earned = commissionEarned + (tipsCount ? tipsEarned : 0);
  const valid = payouts.filter((payout) => !payout.voided);
  const paid = addAmounts(valid.map((payout) => payout.commission + payout.tips));
  return { earned, paid, owed: earned - paid, overpaid: Math.max(paid - earned, 0) };
}
