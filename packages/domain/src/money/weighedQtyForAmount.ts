import type { MoneyMinor } from './amounts.ts';
import { lineGrossMinor } from './lineTotals.ts';

export interface WeighedQty {
  qty: number;
  lineMinor: MoneyMinor;
  /** "cap" when the amount would buy more than may be sold. */
  limitedBy: 'cap' | null;
}

/** The most of a weighed item that an amount of money buys, in whole units, tenths or thousandths. */
export function weighedQtyForAmount(input: {
  amountMinor: MoneyMinor;
  perUnitMinor: MoneyMinor;
  addOnMinor?: MoneyMinor;
  decimals?: number;
  maxQty?: number | null;
}): WeighedQty {
  const { amountMinor, perUnitMinor, addOnMinor = 0, maxQty } = input;
  const nothing: WeighedQty = { qty: 0, lineMinor: 0, limitedBy: null };
  if (![amountMinor, perUnitMinor, addOnMinor].every(Number.isSafeInteger)) return nothing;
  if (perUnitMinor <= 0 || addOnMinor < 0 || amountMinor <= addOnMinor) return nothing;

  const stepsPerUnit = input.decimals === 1 ? 10 : input.decimals === 3 ? 1_000 : 1;
  // A line rounds half a rupiah up, so it fits as long as it stays below the amount and a half.
  const budget = amountMinor - addOnMinor;
  const affordable = Math.floor(((2 * budget + 1) * stepsPerUnit - 1) / (2 * perUnitMinor));
  if (affordable === 0) return nothing;

  // 2.3 × 10 falls just short of 23.
  const cap = Number.isFinite(maxQty) ? Math.max(0, Math.floor(maxQty! * stepsPerUnit + 1e-9)) : Infinity;
  const qty = Math.min(affordable, cap) / stepsPerUnit;
  return {
    qty,
    lineMinor: qty > 0 ? lineGrossMinor(perUnitMinor, qty) + addOnMinor : 0,
    limitedBy: affordable > cap ? 'cap' : null,
  };
}
