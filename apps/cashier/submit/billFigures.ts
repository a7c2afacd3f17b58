import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import type { BillFigures } from '@meradin/wire/bills/bills';

/** The sums of a bill as they are sent; the server checks that they come to the total. */
export function billFigures(totals: CartTotals): BillFigures {
  const { subtotal, discount, taxTotal, taxByCode, serviceCharge, tip, extra, total, totalRounded } = totals;
  return {
    subtotal,
    tax_total: taxTotal,
    taxes_by_code: Object.fromEntries(taxByCode),
    discount_total: discount,
    service_charge_total: serviceCharge,
    tip_amount: tip,
    ...(extra > 0 && { delivery_fee_minor: extra }),
    rounding_adjustment: totalRounded - total,
    grand_total: totalRounded,
  };
}
