import { MICROS_PER_RUPIAH, type MoneyMinor } from '../money/amounts.ts';
import { microsToMinor, roundedAmount } from './costAmount.ts';
import { dividedBy, times, whole } from './fraction.ts';
import { type AltUnit, normUnit, unitFactor } from './units.ts';

export interface EnteredCost {
  unit_cost_minor: MoneyMinor;
  /** A litre for Rp 400 costs less than a rupiah by the millilitre, but not nothing. */
  unit_cost_micros: number;
}

/** What one stock unit costs, from the price of a kilogram or a sack. Null for a unit that doesn't convert. */
export function enteredCost(
  price: MoneyMinor,
  unit: string,
  stockUnit: string,
  altUnits: readonly AltUnit[],
): EnteredCost | null {
  const factor = unitFactor(normUnit(unit), normUnit(stockUnit), altUnits);
  if (!factor || price < 0) return null;
  const unit_cost_micros = roundedAmount(dividedBy(times(whole(price), whole(MICROS_PER_RUPIAH)), factor));
  return { unit_cost_minor: microsToMinor(unit_cost_micros), unit_cost_micros };
}
