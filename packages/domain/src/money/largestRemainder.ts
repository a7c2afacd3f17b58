import { mulDivRemainder } from './mulDiv.ts';

/**
 * Shares `total` by `weights` so that the shares add up to it: each gets its part rounded down, and the
 * rupiah still missing go one each to the largest remainders, the earlier weight first among equals.
 */
export function largestRemainder(total: number, weights: readonly number[]): number[] {
  const whole = weights.reduce((sum, weight) => sum + Math.max(0, weight), 0);
  if (total <= 0 || whole <= 0) return weights.map(() => 0);
  const parts = partsOf(total, weights, whole);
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

interface Part {
  quotient: number;
  remainder: number;
}

/** Weights that come to more than 2^53 together are added and divided as BigInt: a rounded sum loses rupiah. */
function partsOf(total: number, weights: readonly number[], whole: number): Part[] {
  const positive = weights.map((weight) => Math.max(0, weight));
  if (whole <= Number.MAX_SAFE_INTEGER)
    return positive.map((weight) => mulDivRemainder(total, weight, whole));
  const exact = positive.map((weight) => BigInt(weight));
  const sum = exact.reduce((all, weight) => all + weight, 0n);
  return exact.map((weight) => {
    const product = BigInt(total) * weight;
    return { quotient: Number(product / sum), remainder: Number(product % sum) };
  });
}
