import type { MoneyMinor } from '../money/amounts.ts';

/** So many points for each `per_amount` rupiah that a member spends. */
export interface EarnRate {
  points: number;
  per_amount: MoneyMinor;
}

/** So many points pay `discount_amount` rupiah. */
export interface RedeemRate {
  points: number;
  discount_amount: MoneyMinor;
}

const positive = (value: number) => Number.isFinite(value) && value > 0;
const pays = ({ points, discount_amount }: RedeemRate) => positive(points) && discount_amount >= points;

export function pointsToEarn({ points, per_amount }: EarnRate, amount: MoneyMinor): number {
  if (!positive(points) || !positive(per_amount) || !positive(amount)) return 0;
  return Math.floor((amount * points) / per_amount);
}

/** For a member whose level earns "1.50" times as much. */
export function multipliedRate({ points, per_amount }: EarnRate, multiplier: string): EarnRate {
  const hundredths = Math.round(Number(multiplier) * 100);
  return { points: points * hundredths, per_amount: per_amount * 100 };
}

/** What an amount costs in points. A point that isn't used up whole is gone all the same. */
export function pointsForRedemption(rate: RedeemRate, amount: MoneyMinor): number {
  return pays(rate) && positive(amount) ? Math.ceil((amount * rate.points) / rate.discount_amount) : 0;
}

/** In whole rupiah; nothing where a point is worth less than one. */
export function loyaltyValueFor(points: number, rate: RedeemRate): MoneyMinor {
  return pays(rate) && positive(points)
    ? Math.floor((Math.floor(points) * rate.discount_amount) / rate.points)
    : 0;
}

/** As many as a member has and the bill can take: points never pay more than is due. */
export function maxRedeemablePoints(balance: number, total: MoneyMinor, rate: RedeemRate): number {
  if (!pays(rate) || !positive(balance) || !positive(total)) return 0;
  let points = Math.floor((total * rate.points) / rate.discount_amount);
  while (loyaltyValueFor(points + 1, rate) <= total) points += 1;
  return Math.min(Math.floor(balance), points);
}

export const loyaltyPickOk = (points: number, minimum: number): boolean => points > 0 && points >= minimum;

/** Quick choices: a quarter, half or all of them. */
export const loyaltyPartialPresets = (available: number, minimum: number) =>
  ([4, 2, 1] as const).map((part) => {
    const points = Math.floor(Math.max(0, available) / part);
    return { part, points, ok: loyaltyPickOk(points, minimum) };
  });
