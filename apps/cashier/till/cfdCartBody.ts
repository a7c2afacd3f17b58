import { isPaketComponent, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { DisplayCart } from '@meradin/wire/device/customerDisplay';
import type { Cart } from '../cart/cart';
import { fmtQty } from '../kit/format/quantity';
import type { SoldTotals } from '../submit/promoWireFields';
import { paperSums } from './pay/paperSums';

interface AskedOfGuest {
  /** What is asked for at this moment. */
  open: number;
  /** What is only paid when it is fetched. */
  later?: number;
  /** What they have handed over before; else whatever the others leave of the sum. */
  paid?: number;
}

/** What the guest sees of an order; null while there is none. */
export function cfdCartBody(
  { order, customer }: Pick<Cart, 'order' | 'customer'>,
  totals: SoldTotals,
  { open, later = 0, paid = Math.max(0, totals.totalRounded - later - open) }: AskedOfGuest,
  locale: string,
): DisplayCart | null {
  if (order.length === 0) return null;
  const { subtotal, promotions, discount, taxLines } = paperSums(totals, null, undefined);
  const { total, serviceCharge, extra, tip } = totals;
  const rounding = open + paid + later - total;
  return {
    lines: order
      .filter((line) => !isPaketComponent(line))
      .map((line) => ({
        name: line.name,
        qty: fmtQty(line.qty),
        amount: lineGross(line) - lineDiscountGross(line),
      })),
    subtotal,
    discount,
    ...(promotions.length > 0 && {
      promotions: promotions.map(({ names, amount }) => ({
        name: pickLocalized(names, locale, 'Promo'),
        amount,
      })),
    }),
    tax: addAmounts(taxLines.map(({ amount, isWithin }) => (isWithin ? 0 : amount))),
    total: open,
    ...(serviceCharge !== 0 && { service_charge: serviceCharge }),
    ...(extra !== 0 && { delivery_fee: extra }),
    ...(tip !== 0 && { tip }),
    ...(rounding !== 0 && { rounding }),
    ...(paid > 0 && { paid_ahead: paid }),
    ...(later > 0 && { later }),
    ...(customer?.name && { member_name: customer.name }),
  };
}
