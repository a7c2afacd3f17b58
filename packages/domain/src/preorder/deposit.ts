import type { MoneyMinor } from '../money/amounts.ts';
import { applyPercentBp } from '../money/percent.ts';
import { type MomentRounding, momentStep } from './momentRounding.ts';

export function preorderMinimumDeposit(total: MoneyMinor, minDepositBp: number): MoneyMinor {
  return total > 0 && minDepositBp > 0 ? applyPercentBp(total, minDepositBp, 'half_up') : 0;
}

/** Cash for the rest before pickup is only ever cut down to the step: the remainder stays owed. */
export function preorderPayRestCash(
  amount: MoneyMinor,
  rounding: MomentRounding,
): { cash: MoneyMinor; remainder: MoneyMinor } {
  const owed = Math.max(0, amount);
  const step = momentStep(rounding);
  const remainder = step > 1 ? owed % step : 0;
  return { cash: owed - remainder, remainder };
}
