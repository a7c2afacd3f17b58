import { mulDivRemainder } from './mulDiv.ts';

/**
 * Shares `total` by `weights` so that the shares add up to it: each gets its part rounded down, and the
 * rupiah still missing go one each to the largest remainders, the earlier weight first among equals.
 */
export function largestRemainder(total: number, weights: readonly number[]): number[] {
  const whole = weights.reduce((sum, weight) => sum + Math.max(0, weight), 0);
  if (total <= 0 || whole <= 0) return weights.map(() => 0);
  const parts = weights.map((weight) => mulDivRemainder(total, Math.max(0, weight), whole));
  const shares = parts.map((part) => part.quotient);
  let missing = total - shares.reduce((sum, share) => sum + share, 0);
  if (missing === 0) return shares;
  const byRemainder = parts.map((part, index) => ({ index, remainder: part.remainder }));
  byRemainder.sort((a, b) => b.remainder - a.remainder || a.index - b.index);
  for (const { index } of byRemainder) {
    if (missing === 0) break;
    shares[index]! += 1;
    missing -= 1;
  }
  return shares;
}
