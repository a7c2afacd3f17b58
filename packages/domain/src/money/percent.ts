import type { MoneyMinor } from './amounts.ts';
import { mulDivFloor, mulDivHalfUp } from './mulDiv.ts';

/** "half_up" takes exact halves away from zero, "truncate" drops the fraction. */
export type RoundingMode = 'half_up' | 'truncate';

/** An amount with its tax: `base` + `tax` is always exactly `total`. */
export interface TaxedAmount {
  base: MoneyMinor;
  tax: MoneyMinor;
  total: MoneyMinor;
}

/** Rates are whole basis points. */
const FULL_BP = 10_000;

export function applyPercentBp(amount: MoneyMinor, bp: number, mode?: RoundingMode): MoneyMinor {
  return mode === 'truncate' ? mulDivFloor(amount, bp, FULL_BP) : mulDivHalfUp(amount, bp, FULL_BP);
}

export function applyExclusiveTax(net: MoneyMinor, bp: number, mode: RoundingMode): TaxedAmount {
  const tax = applyPercentBp(net, bp, mode);
  return { base: net, tax, total: net + tax };
}

export function extractInclusiveTax(gross: MoneyMinor, bp: number, mode: RoundingMode): TaxedAmount {
  const divide = mode === 'half_up' ? mulDivHalfUp : mulDivFloor;
  const base = divide(gross, FULL_BP, FULL_BP + bp);
  return { base, tax: gross - base, total: gross };
}
