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

/** What a bill's offers are judged by. */
export interface BillContext extends PromoEngineContext {
  /** By which ways it is paid, as `waysToPay` answers them; nothing as long as every way is still possible. */
  paidBy?: readonly string[] | undefined;
}

/** These lower what is left to pay: no offer asks for them, and none forbids them. */
const NO_WAYS: readonly string[] = ['voucher', 'stamp_card_reward'];

/** The one answer to how a bill is paid, from all that has come for it and what comes now. */
export const waysToPay = (tenders: readonly { method: string; amount: number }[]): string[] => [
  ...new Set(
    tenders
      .filter(({ method, amount }) => amount > 0 && !NO_WAYS.includes(method))
      .map(({ method }) => method),
  ),
];

/** No method of a promotion. */
const OTHERWISE = 'otherwise';

/** As the engine asks: an offer for some ways to pay holds only while nothing is paid otherwise. */
export function askedOf(
  given: readonly GivenPromotion[],
  { paidBy = [], ...ctx }: BillContext,
): { promotions: EnginePromotion[]; ctx: PromoEngineContext } {
  const promotions = given.map(({ promotion, couponSatisfied, isPromised }) => {
    const asked = enginePromotion(promotion, couponSatisfied);
    const { paymentMethods: allowed } = readConditions(asked.conditions);
    const isPaidSo = paidBy.every((method) => allowed.includes(String(enginePaymentMethod(method))));
    if (allowed.length === 0 || (!isPromised && !isPaidSo)) return asked;
    return { ...asked, conditions: { ...recordOf(asked.conditions), payment_method: [] } };
  });
  return { promotions, ctx: { ...ctx, paymentMethod: paidBy.length > 0 ? OTHERWISE : null } };
}
