import { guestSums } from '@meradin/domain/bill/guestSums';
import { promoNames } from '@meradin/domain/promo/promoNames';
import type { ManualDiscount } from '../../cart/cart';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import type { SoldTotals } from '../../submit/promoWireFields';

/** What guests read on their bill and on their receipt is one and the same. */
export function paperSums(
  totals: SoldTotals,
  typed: ManualDiscount | null,
): Required<Pick<ReceiptSnapshot, 'subtotal' | 'promotions' | 'discount' | 'taxLines'>> &
  Pick<ReceiptSnapshot, 'discountName'> {
  const { promo } = totals;
  const { subtotal, promotions, discount, taxes } = guestSums(totals, promo?.result.applied);
  return {
    subtotal,
    promotions: promotions.flatMap(({ promotionId, amount }) => {
      const offer = promo?.applied.find(({ id }) => id === promotionId);
      return offer ? { names: promoNames(offer.definition), amount } : [];
    }),
    discount,
    ...(typed?.presetId && { discountName: typed.reason }),
    taxLines: taxes.map(({ code: label, amount, included }) => ({
      label,
      amount,
      ...(included && { isWithin: true }),
    })),
  };
}
