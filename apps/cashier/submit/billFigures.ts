import type { CartTotals } from '@meradin/domain';
import type { BillFigures } from '@meradin/wire/bills';

/** The sums of a bill as they are sent; the server checks that they come to the total. */
export function billFigures(totals: CartTotals): BillFigures {
  const { subtotal, discount, taxTotal, serviceCharge, tip, total, totalRounded } = totals;
  const delivery = total - (subtotal - discount + taxTotal + serviceCharge + tip);
  return {
    subtotal,
    tax_total: taxTotal,
    discount_total: discount,
    service_charge_total: serviceCharge,
    tip_amount: tip,
    ...(delivery > 0 && { delivery_fee_minor: delivery }),
    rounding_adjustment: totalRounded - total,
    grand_total: totalRounded,
  };
}
