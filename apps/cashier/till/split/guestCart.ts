import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Cart } from '../../cart/cart';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';
import { secureUuidV4 } from '../../platform/random';

/** Some lines by the rules of their bill. Tip and delivery are paid with the rest. */
export const cartOfGuest = (bill: Cart, order: Cart['order'], discount: number): Cart => ({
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
  { lines, discountTotal }: { lines: Cart['order']; discountTotal: number },
  { childId }: SplitPaymentPlan,
): Cart => ({
  ...cartOfGuest(
    bill,
    // Each guest's lines are others, so that nobody takes this payment for an earlier one.
    lines.map((line) => ({ ...line, id: `${childId} ${line.id}`, localId: undefined })),
    discountTotal,
  ),
  orderId: childId,
  orderNumber: null,
});
