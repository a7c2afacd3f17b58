import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { PLATFORM_NAME, platformPromoDiscount } from '../../order/salesPlatform';

/**
 * A platform that lets the guest pay less pays less itself: the difference is a discount, which passes the staff's
 * limit like any other. It goes again when the order has become cheaper than that.
 */
export function matchAppTotal(cart: Cart): Cart {
  const { platform, platformOrder, discount } = cart;
  if (!platform) return cart;
  const reason = `Promo ${PLATFORM_NAME[platform]}`;
  const amount = platformPromoDiscount(
    platformOrder.appTotal,
    (off) => getTotals({ ...cart, discount: off > 0 ? { amount: off, reason } : null }).totalRounded,
  );
  const isOwn = discount?.reason === reason;
  if (amount === 0) return isOwn ? { ...cart, discount: null } : cart;
  return isOwn && discount.amount === amount ? cart : { ...cart, discount: { amount, reason } };
}
