import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import { takeOff } from '../../api/bills/tabsSplit';
import { newClientEventId } from '../../api/write/clientEventId';
import { followBill } from '../../bills/followBill';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';
import { projectActiveTabLines } from '../../order/projectTabLines';
import { secureUuidV4 } from '../../platform/random';
import { type PricedPayment, type PriceLines, pricePayment } from './pricePayment';
import type { SplitLine } from './splitLines';
import { type SplitPickState, splitLinesOf } from './splitPick';

/**
 * What a guest pays: as much as the bill's total falls by, so that all guests together pay exactly what it came to,
 * however each of their totals would be rounded.
 */
export function priceGuest(
  cart: Cart,
  sources: readonly SplitLine[],
  pick: SplitPickState,
  locale: string,
): PricedPayment {
  const price: PriceLines = (lines, discount) => getTotals(cartOfGuest(cart, lines, discount));
  const payment = pricePayment(sources, pick, price, (lines) =>
    projectActiveTabLines({ lines }, locale, getCatalog().knownItemsById),
  );
  const [{ bill }] = sources as [SplitLine];
  const { left } = takeOff(bill, splitLinesOf(pick, sources), 'guest');
  const rest = getTotals(followBill(cart, left, locale));
  const totalRounded = getTotals(cart).totalRounded - rest.totalRounded;
  return { ...payment, totals: { ...payment.totals, totalRounded } };
}

/** Some lines by the rules of their bill. Tip and delivery are paid with the rest. */
const cartOfGuest = (bill: Cart, order: Cart['order'], discount: number): Cart => ({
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
