import {
  loyaltyPartialPresets,
  loyaltyValueFor,
  maxRedeemablePoints,
  pointsForRedemption,
  type RedeemRate,
} from '@meradin/domain/customers/points';
import type { Tender } from '@meradin/wire/bills/bills';

/** What a member has earned, and what it pays. */
export interface MemberPoints {
  name: string;
  balance: number;
  rate: RedeemRate;
  /** Fewer can't be taken at once. */
  minimum: number;
}

export interface PointsOffer extends MemberPoints {
  /** As many as the bill can take. */
  most: number;
  presets: ReturnType<typeof loyaltyPartialPresets>;
  /** Those that pay now, and what they are worth. */
  points: number;
  value: number;
}

export const isInPoints = ({ method }: Pick<Tender, 'method'>) => method === 'loyalty_points';

/** Missing where none can be taken. `picked` is 0 for as many as possible. */
export function pointsOffer(
  member: MemberPoints | undefined,
  { open, parts, picked }: { open: number; parts: readonly Tender[]; picked: number },
): PointsOffer | undefined {
  if (!member) return undefined;
  const { rate, minimum } = member;
  const spent = parts.filter(isInPoints).map(({ amount }) => pointsForRedemption(rate, amount));
  const balance = spent.reduce((left, points) => left - points, member.balance);
  const most = maxRedeemablePoints(balance, open, rate);
  if (most === 0 || most < minimum) return undefined;
  const points = picked > 0 ? Math.min(picked, most) : most;
  const presets = loyaltyPartialPresets(most, minimum);
  return { ...member, balance, most, presets, points, value: loyaltyValueFor(points, rate) };
}
