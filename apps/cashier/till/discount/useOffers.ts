import { promoLines, promotionAlone } from '@meradin/domain/promo/bill/promotionsOfBill';
import type { PromoEngineLine, PromoReasonCode } from '@meradin/domain/promo/engine/types';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { useMemo } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { usePromotions } from '../../api/promo/promotions';
import { promoContext } from '../../cart/billPromotions';
import { useCart } from '../../cart/cartStore';
import { useCatalog } from '../../catalog/useCatalog';
import { taxContextForCart } from '../../order/taxContext';

export interface Offer {
  promotion: Promotion;
  amount: number;
  /** Whose units it gives away. */
  freeLineIds: readonly string[];
}

export interface NotYet {
  promotion: Promotion;
  reason: PromoReasonCode;
}

/** What nobody can do anything about isn't worth a cashier's look. */
const HIDDEN: readonly PromoReasonCode[] = ['archived', 'expired', 'scope_unsupported', 'condition_outlet'];

/** What the order can have at this moment, the largest first, and what it lacks for the rest. */
export function useOffers() {
  const cart = useCart((now) => now);
  const outlet = useTillOutlet();
  const { itemsById } = useCatalog();
  const promotions = usePromotions();
  const online = useOnlineStatus() === 'online';
  return useMemo(() => {
    const at = new Date().toISOString();
    const context = taxContextForCart(cart, outlet, itemsById, undefined);
    const lines: PromoEngineLine[] = promoLines(cart.order, context, at);
    const ctx = promoContext(cart, outlet, { at, online, paymentMethod: null });
    const tryOne = (promotion: Promotion, couponSatisfied = false) =>
      promotionAlone(lines, { promotion, couponSatisfied }, ctx);
    const offers: Offer[] = [];
    const notYet: NotYet[] = [];
    for (const promotion of promotions) {
      if (promotion.archived_at) continue;
      const given = cart.promotions.find(({ id }) => id === promotion.id);
      if (promotion.requires_coupon_code && !given) continue;
      const { amount, reason, units } = tryOne(promotion, given !== undefined);
      const freeLineIds = units.filter(({ free }) => free).map(({ lineId }) => lineId);
      if (reason === null) offers.push({ promotion, amount, freeLineIds });
      else if (!HIDDEN.includes(reason)) notYet.push({ promotion, reason });
    }
    offers.sort((a, b) => b.amount - a.amount);
    return { offers, notYet, lines, tryOne, promotions };
  }, [cart, outlet, itemsById, promotions, online]);
}
