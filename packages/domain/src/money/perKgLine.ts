/*
 * Prices a weighed line on the larger of the measured and the least weight, and throws
 * `per_kg_invalid` instead of returning a price for input outside its limits.
 */
import type { MoneyMinor } from './amounts.ts';

const WEIGHING_STEP_GRAMS = 100;

/** A line priced by the kilogram, with the least weight that is charged. */
export function perKgLine(
  pricePerKg: MoneyMinor,
  measuredGrams: number,
  minimumGrams: number,
): { chargedGrams: number; lineMinor: MoneyMinor } {
  const chargedGrams = Math.max(measuredGrams, minimumGrams);
  // Doubling keeps the rounding in whole numbers, halves going up: 5 per kg for 100 g gives 2_000,
  // and 2_000 over 2_000 is 1.
  const doubled = pricePerKg * chargedGrams * 2 + 1_000;
  const valid =
    [pricePerKg, measuredGrams, minimumGrams, doubled].every(Number.isSafeInteger) &&
    pricePerKg >= 0 &&
    measuredGrams > 0 &&
    measuredGrams % WEIGHING_STEP_GRAMS === 0 &&
    minimumGrams >= 0;
  if (!valid) throw new Error('per_kg_invalid');
  return { chargedGrams, lineMinor: Math.floor(doubled / 2_000) };
}
