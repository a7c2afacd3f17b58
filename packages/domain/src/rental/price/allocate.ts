import { largestRemainder } from '../../money/largestRemainder.ts';

/** Shares an amount by weights; without any weight the first entry takes it all, so nothing is lost. */
export function rentalAllocate(amount: number, weights: readonly number[]): number[] {
  const weighs = weights.reduce((sum, weight) => sum + weight, 0) > 0;
  return weighs ? largestRemainder(amount, weights) : weights.map((_, index) => (index === 0 ? amount : 0));
}
