import { isSeenMoney, knownWay } from '../money/waysToPay.ts';

/** Between these, a payment may be moved when the cashier has tapped the wrong one. Others are settled elsewhere. */
export function isCorrectableMethod(method: string): boolean {
  const way = knownWay(method);
  return way !== undefined && isSeenMoney(way) && !way.stays;
}
