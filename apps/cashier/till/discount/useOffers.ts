/*
 * Splits the promotions for a cart into those it has or could have and those that still fall short
 * of something. The bill is first worked out with what the cart was given, then each remaining
 * promotion is tried on its own beside that. Nothing here changes the cart. The lines and tryOne
 * are returned too, so that a caller can try a further promotion, such as one with a coupon,
 * against the same bill.
 */
import { tryPromotion } from '@meradin/domain/promo/bill/joinPromotions';
import { promoLines, promotionsOfBill } from '@meradin/domain/promo/bill/promotionsOfBill';
import type { PromoEngineLine, PromoReasonCode } from '@meradin/domain/promo/engine/types';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { useMemo } from 'react';
import { dateNow } from '../../api/http/serverClock';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { givenOf, promoContext } from '../../cart/billPromotions';
import type { Cart } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { goingHome } from '../../cart/visitParts';
import { useCatalog } from '../../catalog/useCatalog';
import { taxContextForCart } from '../../order/taxContext';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { usePromotionsFor } from './usePromotionsFor';

export interface Offer {
  promotion: Promotion;
  /** What it takes off the order, or would take off beside those that it has. */
  amount: number;
  isGiven: boolean;
  /** Whose units it gives away. */
  freeLineIds: readonly string[];
}

export interface NotYet {
  promotion: Promotion;
  reason: PromoReasonCode;
}

/**
 * One shared list, because the memo below compares by identity: a fresh empty array on each render
 * would make it calculate everything again.
 */
const none: readonly Promotion[] = [];

/** What nobody can do anything about isn't worth a cashier's look. */
const HIDDEN: readonly PromoReasonCode[] = ['archived', 'expired', 'scope_unsupported', 'condition_outlet'];

/** What the order can have at this moment, the largest first, and what it lacks for the rest. */
export const useOffers = () => useOffersFor(useCart((now) => now));

export function useOffersFor(cart: Cart) {
  const outlet = useTillOutlet();
  const { knownItemsById, categoriesById } = useCatalog();
  const all = usePromotionsFor(cart.customer?.id);
  // What stays here has none: it is paid on another day.
  const promotions = useIsIntake() ? none : all;
  const online = useOnlineStatus() === 'online';
  return useMemo(() => {
    // Read once, so that the lines and the context are judged at the same moment.
    const at = dateNow().toISOString();
    const context = taxContextForCart(cart, outlet, knownItemsById, undefined, categoriesById);
    const lines: PromoEngineLine[] = promoLines(goingHome(cart.order), context, at);
    const ctx = promoContext(cart, outlet, { at, online });
    const given = cart.promotions.map(givenOf);
    const tryOne = (promotion: Promotion, couponSatisfied = false) =>
      tryPromotion(lines, given, { promotion, couponSatisfied }, ctx);
    const { result } = promotionsOfBill(lines, given, ctx);
    const freeLines = (units: typeof result.units) =>
      units.filter(({ free }) => free).map(({ lineId }) => lineId);
    // A promotion whose definition the cart doesn't hold is left out, as there would be nothing to
    // show for it.
    const offers = result.applied.flatMap(({ promotionId, amountGross: amount }): Offer[] => {
      const promotion = cart.promotions.find(({ id }) => id === promotionId)?.definition;
      const units = result.units.filter((unit) => unit.promotionId === promotionId);
      return promotion ? [{ promotion, amount, isGiven: true, freeLineIds: freeLines(units) }] : [];
    });
    const notYet: NotYet[] = [];
    for (const promotion of promotions) {
      const isGiven = cart.promotions.some(({ id }) => id === promotion.id);
      // Given ones are in the list already, and one that needs a code is neither offered nor
      // reported as lacking something: it takes tryOne with couponSatisfied.
      if (promotion.archived_at || isGiven || promotion.requires_coupon_code) continue;
      // Candidates aren't tried beside each other, so the amounts of two that aren't given yet
      // needn't add up once both are.
      const { amount, reason, units } = tryOne(promotion);
      if (reason === null)
        offers.push({ promotion, amount, isGiven: false, freeLineIds: freeLines([...units]) });
      else if (!HIDDEN.includes(reason)) notYet.push({ promotion, reason });
    }
    // Given ones come before all others, whatever they are worth: a given 2.000 stands above a
    // possible 5.000, and size decides only within each half.
    offers.sort((a, b) => Number(b.isGiven) - Number(a.isGiven) || b.amount - a.amount);
    return { offers, notYet, lines, tryOne, promotions };
  }, [cart, outlet, knownItemsById, categoriesById, promotions, online]);
}
