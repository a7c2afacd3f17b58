import { finiteNumber, recordOf } from './storedFields.ts';

/** A discount of 100 %. */
export const FULL_DISCOUNT_BP = 10_000;

/** A stored percentage: up to 100 it counts percent, above that basis points. */
export function promoPercentToBp(percent: unknown): number {
  const value = finiteNumber(percent);
  return limitBp(value <= 100 ? value * 100 : value);
}

/** The percentage that a value takes off the bill ("off"), or off the units given with others ("get"). */
export function percentBpOf(value: unknown, which: 'off' | 'get' = 'off'): number {
  const fields = recordOf(value) ?? {};
  const bp = fields[which === 'off' ? 'percent_bp' : 'get_discount_bp'];
  if (bp != null) return limitBp(finiteNumber(bp));
  return which === 'off'
    ? promoPercentToBp(fields['percent'])
    : limitBp(finiteNumber(fields['get_discount_percent']) * 100);
}

/** Rounded, since 8.2 × 100 is a little less than 820. */
export function limitBp(bp: number): number {
  return Math.min(Math.max(Math.round(bp), 0), FULL_DISCOUNT_BP);
}
