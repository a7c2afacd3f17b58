import type { TaxContext } from '@meradin/domain/bill/cartTotals';
import {
  type BillContext,
  type GivenPromotion,
  type PaidPart,
  waysToPay,
} from '@meradin/domain/promo/bill/paidBy';
import { promoClock, promoLines, promotionsOfBill } from '@meradin/domain/promo/bill/promotionsOfBill';
import { promoLevel } from '@meradin/domain/promo/engine/promoLevel';
import type { PromoEngineLine, PromoEngineResult } from '@meradin/domain/promo/engine/types';
import { promoNames } from '@meradin/domain/promo/promoNames';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { LinePromo } from '@meradin/wire/payment/receipts';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { dateNow } from '../api/http/serverClock';
import type { CartLine } from '../order/cartLine';
import { fulfillmentForOrderType } from '../order/orderType';
import type { AppliedPromotion, Cart } from './cart';
import { paidOfBill } from './paidOfBill';

/** What the promotions of an order give, and who they are. */
export interface CartPromotions {
  result: PromoEngineResult;
  byLine: ReadonlyMap<string, number>;
  applied: readonly AppliedPromotion[];
  /** What they were worked out from. */
  lines: readonly PromoEngineLine[];
}

export const givenOf = ({ definition, couponCode, hasCoupon, isHeld }: AppliedPromotion): GivenPromotion => ({
  promotion: definition,
  couponSatisfied: isHeld || hasCoupon || couponCode !== undefined,
  isPromised: isHeld,
});

/** By which ways guests have paid a part of it, and are about to pay the rest. */
const paidByOf = ({ paidAhead, payBy = [] }: Pick<Cart, 'paidAhead' | 'payBy'>): PaidPart[] =>
  waysToPay([...paidOfBill({ paidAhead }), ...payBy]);

/** Whom and when an order is for, and how it is paid, as the offers ask. */
export function promoContext(
  cart: Pick<Cart, 'customer' | 'orderType' | 'paidAhead' | 'payBy'> & Partial<Pick<Cart, 'tip'>>,
  outlet: Outlet | undefined,
  more: Pick<BillContext, 'at' | 'online'>,
): BillContext {
  return {
    paymentMethod: null,
    paidBy: paidByOf(cart),
    tip: cart.tip,
    ...promoClock(outlet),
    ...more,
    isMember: cart.customer !== null,
    outletId: outlet?.id ?? '',
    orderType: fulfillmentForOrderType(cart.orderType) ?? '',
  };
}

/** Null while the order has none. What a guest was given stays theirs when the connection goes. */
export function promotionsOfCart(
  cart: Cart,
  outlet: Outlet | undefined,
  context: TaxContext<CartLine>,
): CartPromotions | null {
  const { promotions: applied, order } = cart;
  if (applied.length === 0) return null;
  const at = dateNow().toISOString();
  const given = applied.map(givenOf);
  const ctx = promoContext(cart, outlet, { at, online: true });
  const lines = promoLines(order, context, at);
  return { ...promotionsOfBill(lines, given, ctx), applied, lines };
}

/** As guests read it, in the language of whoever looks. */
export function pickPromoName(
  { name_localized, internal_name }: Pick<Promotion, 'name_localized' | 'internal_name'>,
  locale = 'id-ID',
): string {
  return (name_localized[locale] || name_localized['id-ID'] || internal_name).trim();
}

/** Which offers are about units of a line. What is taken off the whole order says nothing of its lines. */
export function promosOfLine({ result, applied }: CartPromotions, lineId: string): LinePromo[] {
  return result.units.flatMap((unit) => {
    const offer = unit.lineId === lineId && applied.find(({ id }) => id === unit.promotionId);
    if (!offer || promoLevel(offer.definition.kind) !== 'item' || unit.discountGross === 0) return [];
    return { name_localized: promoNames(offer.definition), units: unit.units, free: unit.free };
  });
}
