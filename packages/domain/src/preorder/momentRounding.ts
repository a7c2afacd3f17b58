import type { MoneyMinor } from '../money/amounts.ts';
import {
  type CashRounding,
  OUTLET_ROUNDING_STEP,
  type OutletRounding,
  roundCash,
} from '../money/cashRounding.ts';

/** How the cash of one payment moment is rounded. The outlet's own strategy goes before the cash step. */
export interface MomentRounding {
  outlet: OutletRounding;
  /** 0 rounds nothing. */
  cashStep: MoneyMinor;
  cashDirection: CashRounding['direction'];
}

export function momentStep({ outlet, cashStep }: MomentRounding): MoneyMinor {
  return OUTLET_ROUNDING_STEP[outlet] || Math.max(cashStep, 0);
}

export function roundMoment(amount: MoneyMinor, rounding: MomentRounding): MoneyMinor {
  const { outlet, cashStep, cashDirection } = rounding;
  return roundCash(amount, { step: cashStep, direction: cashDirection }, outlet);
}

/** Whether the rounding could have made this adjustment of some amount. */
export function momentRoundingInRange(adjustment: MoneyMinor, rounding: MomentRounding): boolean {
  if (adjustment === 0) return true;
  const step = momentStep(rounding);
  const direction = rounding.outlet === 'none' ? rounding.cashDirection : 'nearest';
  if (direction === 'up') return adjustment > 0 && adjustment < step;
  if (direction === 'down') return adjustment < 0 && adjustment > -step;
  return adjustment > 0 ? 2 * adjustment <= step : -2 * adjustment < step;
}
