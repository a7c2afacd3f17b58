import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import { withGuestPaid } from '../../api/bills/tabsSplit';
import type { ActiveTab } from '../../api/bills/tabsView';
import { newClientEventId } from '../../api/write/clientEventId';
import { followBill } from '../../bills/followBill';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';
import { secureUuidV4 } from '../../platform/random';
import type { PricedPayment, PriceLines } from './pricePayment';

/** Prices what a guest takes by the rules of the bill. Tip and delivery are paid with the rest. */
export const priceLinesOf =
  (bill: Cart): PriceLines =>
  (lines, discount) =>
    getTotals(cartOf(bill, lines, discount));

const cartOf = (bill: Cart, order: Cart['order'], discount: number): Cart => ({
  ...bill,
  order,
  baseline: order.length,
  paidToDate: 0,
  paidAhead: null,
  qrisArrived: 0,
  tip: 0,
  delivery: EMPTY_DELIVERY,
  discount: discount > 0 ? { ...bill.discount, reason: bill.discount?.reason ?? '', amount: discount } : null,
});

/** By how much the bill's total falls when a guest pays for these lines. */
export function fallOfBill(cart: Cart, bill: ActiveTab, lines: SplitWireLine[], locale: string): number {
  const split = { parent_id: bill.id, client_event_id: '', lines };
  const left = followBill(cart, withGuestPaid(bill, split, 0), locale);
  return getTotals(cart).totalRounded - getTotals(left).totalRounded;
}

/** A payment that makes a bill of its own; whoever repeats it repeats these ids. */
export interface SplitPaymentPlan {
  childId: string;
  split: SplitOff;
}

export const planSplitPayment = (parentId: string, lines: SplitWireLine[]): SplitPaymentPlan => ({
  childId: secureUuidV4(),
  split: { parent_id: parentId, client_event_id: newClientEventId(), lines },
});

/** What one guest pays, as a cart that can be sold. */
export const guestCart = (
  bill: Cart,
  { lines, discountTotal }: PricedPayment,
  { childId }: SplitPaymentPlan,
): Cart => ({
  ...cartOf(
    bill,
    // Each guest's lines are others, so that nobody takes this payment for an earlier one.
    lines.map((line) => ({ ...line, id: `${childId} ${line.id}`, localId: undefined })),
    discountTotal,
  ),
  orderId: childId,
  orderNumber: null,
});
