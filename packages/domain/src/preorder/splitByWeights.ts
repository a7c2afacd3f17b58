import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { mulDivFloor } from '../money/mulDiv.ts';
import { PreorderSplitError } from './preorderSplitError.ts';

/** Each weight gets its part rounded down; the last weight that counts takes all that is left. */
export function splitByWeights(amount: MoneyMinor, weights: readonly number[]): MoneyMinor[] {
  if (amount < 0) throw new PreorderSplitError('split_negative');
  if (weights.length === 0) throw new PreorderSplitError('split_empty');
  if (weights.some((weight) => weight < 0)) throw new PreorderSplitError('split_negative');

  const whole = addAmounts(weights);
  const shares = weights.map((weight) => (whole > 0 ? mulDivFloor(amount, weight, whole) : 0));
  const taker = whole > 0 ? weights.findLastIndex((weight) => weight > 0) : weights.length - 1;
  shares[taker]! += amount - addAmounts(shares);
  return shares;
}
