import { addAmounts } from '../../money/amounts.ts';
import { waysThat } from '../../money/waysToPay.ts';
import { readConditions } from '../engine/conditions.ts';
import { recordOf } from '../engine/storedFields.ts';
import type { EnginePromotion, PromoEngineContext } from '../engine/types.ts';
import { enginePaymentMethod, enginePromotion, type StoredPromotion } from './storedPromotion.ts';

/** A promotion that a cashier gave. */
export interface GivenPromotion {
  promotion: StoredPromotion;
  /** The guest brought its code. */
  couponSatisfied?: boolean | undefined;
  /** Some of the guests have paid with it: the others get it too, however they pay. */
  isPromised?: boolean | undefined;
}

/** Money that has come by one way. */
export interface PaidPart {
  method: string;
  amount: number;
}

/** What a bill's offers are judged by. */
export interface BillContext extends PromoEngineContext {
  /** By which ways it is paid, as `waysToPay` answers them; nothing as long as every way is still possible. */
  paidBy?: readonly PaidPart[] | undefined;
  /** What of that is a tip: a note on the table is no other way to pay the bill. */
  tip?: number | undefined;
}

/** These lower what is left to pay: no offer asks for them, and none forbids them. */
export const NO_WAYS: readonly string[] = waysThat(({ is }) => is === 'given');

/** The one answer to how a bill is paid, from all that has come for it and what comes now. */
export const waysToPay = (tenders: readonly PaidPart[]): PaidPart[] =>
  tenders.filter(({ method, amount }) => amount > 0 && !NO_WAYS.includes(method));

/**
 * The same while a guest has paid these parts and wants to pay the rest by `method`: how much that is hangs on which
 * offers are left, and these on how much is paid by it. `dueBy` says what all of it comes to.
 */
export function waysWithRest(
  parts: readonly PaidPart[],
  method: string,
  dueBy: (ways: readonly PaidPart[]) => number,
): PaidPart[] {
  const paid = addAmounts(parts.map(({ amount }) => amount));
  if (parts.length > 0 && dueBy(parts) <= paid) return [...parts];
  // The first money pays the bill, whatever comes on top of it.
  let rest = parts.length > 0 ? 1 : Number.MAX_SAFE_INTEGER;
  while (true) {
    const ways = [...parts, { method, amount: rest }];
    const asked = dueBy(ways) - paid;
    if (asked <= rest) return ways;
    rest = asked;
  }
}

/** No method of a promotion. */
const OTHERWISE = 'otherwise';

/** Coins and the rounding of the total make a tip that is paid apart a little more. */
const noteFor = (tip: number): number => Math.ceil(tip / 1000) * 1000;

/** As the engine asks: an offer for some ways to pay holds only while nothing is paid otherwise. */
export function askedOf(
  given: readonly GivenPromotion[],
  { paidBy = [], tip = 0, ...ctx }: BillContext,
): { promotions: EnginePromotion[]; ctx: PromoEngineContext } {
  const promotions = given.map(({ promotion, couponSatisfied, isPromised }) => {
    const asked = enginePromotion(promotion, couponSatisfied);
    const { paymentMethods: allowed } = readConditions(asked.conditions);
    const others = paidBy.filter(({ method }) => !allowed.includes(String(enginePaymentMethod(method))));
    const isPaidSo = addAmounts(others.map(({ amount }) => amount)) <= noteFor(tip);
    if (allowed.length === 0 || (!isPromised && !isPaidSo)) return asked;
    return { ...asked, conditions: { ...recordOf(asked.conditions), payment_method: [] } };
  });
  return { promotions, ctx: { ...ctx, paymentMethod: paidBy.length > 0 ? OTHERWISE : null } };
}
