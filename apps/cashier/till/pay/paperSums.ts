import { guestSums } from '@meradin/domain/bill/guestSums';
import { ratedTax } from '@meradin/domain/bill/ratedTax';
import { promoNames } from '@meradin/domain/promo/promoNames';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ManualDiscount } from '../../cart/cart';
import { taxRatesChargedFor } from '../../order/outletCharges';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import type { SoldTotals } from '../../submit/promoWireFields';

/** What guests read on their bill and on their receipt is one and the same. */
export function paperSums(
  totals: SoldTotals,
  typed: ManualDiscount | null,
  outlet: Outlet | undefined,
): Required<Pick<ReceiptSnapshot, 'subtotal' | 'promotions' | 'discount' | 'taxLines'>> &
  Pick<ReceiptSnapshot, 'discountName'> {
  const { promo } = totals;
  const rates = taxRatesChargedFor(outlet);
  const { subtotal, promotions, discount, taxes } = guestSums(totals, promo?.result.applied);
  return {
    subtotal,
    promotions: promotions.flatMap(({ promotionId, amount }) => {
      const offer = promo?.applied.find(({ id }) => id === promotionId);
      return offer ? { names: promoNames(offer.definition), amount } : [];
    }),
    discount,
    ...(typed?.presetId && { discountName: typed.reason }),
    taxLines: taxes.map(({ code, amount, included }) => ({
      label: ratedTax(code, rates),
      amount,
      ...(included && { isWithin: true }),
    })),
  };
}
