import type { Cart } from '../cart/cart';
import { billFigures } from './billFigures';
import { promoWireFields, type SoldTotals } from './promoWireFields';

/** The bill as the guest was told it when they paid a part: the server and other tills go on from there. */
export const partialPayBill = (
  totals: SoldTotals,
  { discount, order }: Pick<Cart, 'discount' | 'order'>,
) => ({
  ...promoWireFields(totals, order),
  bill_total_minor: totals.totalRounded,
  bill_breakdown: {
    ...billFigures(totals),
    manual_discount_gross: discount?.amount ?? 0,
    ...(totals.promo && {
      promotions: totals.promo.applied.map(({ id, couponCode }) => ({
        promotion_id: id,
        ...(couponCode && { coupon: true }),
      })),
    }),
    ...(discount && {
      manual_discount_reason: discount.reason,
      manual_discount_preset_id: discount.presetId,
    }),
  },
});
