import type { MoneyMinor } from '../money/amounts.ts';

/** `points` for every full `perAmount` rupiah. */
export interface PointsEarning {
  perAmount: MoneyMinor;
  points: number;
}

/** `discountAmount` rupiah for every full `points`. */
export interface PointsRedeeming {
  points: number;
  discountAmount: MoneyMinor;
}

/** `multiplier` is the member tier's, in percent. */
export function computePointsEarned(amount: MoneyMinor, rule: PointsEarning, multiplier: number): number {
  if (amount <= 0 || rule.perAmount <= 0 || rule.points <= 0 || multiplier <= 0) return 0;
  const points = Math.floor(amount / rule.perAmount) * rule.points;
  return Math.floor((points * multiplier) / 100);
}

/** Amounts paid in one moment earn together what one payment of their sum would. */
export function visitMomentPoints(
  amounts: readonly MoneyMinor[],
  rule: PointsEarning,
  multiplier: number,
): number[] {
  let paid = 0;
  let given = 0;
  return amounts.map((amount) => {
    paid += amount;
    const points = computePointsEarned(paid, rule, multiplier) - given;
    given += points;
    return points;
  });
}

export function computeRedemptionAmount(points: number, rule: PointsRedeeming): MoneyMinor {
  if (points <= 0 || rule.points <= 0 || rule.discountAmount <= 0) return 0;
  return Math.floor(points / rule.points) * rule.discountAmount;
}
