import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import type { ManualDiscount } from '../cart/cart';
import { billFigures } from './billFigures';

/** The bill as the guest was told it when they paid a part: the server and other tills go on from there. */
export const partialPayBill = (totals: CartTotals, discount: ManualDiscount | null) => ({
  bill_total_minor: totals.totalRounded,
  bill_breakdown: {
    ...billFigures(totals),
    manual_discount_gross: discount?.amount ?? 0,
    ...(discount && { manual_discount_reason: discount.reason }),
  },
});
