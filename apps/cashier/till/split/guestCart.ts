import { fallOf } from '@meradin/domain/bill/fallOf';
import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import { takeOff } from '../../api/bills/tabsSplit';
import type { ActiveTab } from '../../api/bills/tabsView';
import { newClientEventId } from '../../api/write/clientEventId';
import { followBill } from '../../bills/followBill';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';
import { projectActiveTabLines } from '../../order/projectTabLines';
import { secureUuidV4 } from '../../platform/random';
import { type PricedPayment, type PriceLines, pricePayment } from './pricePayment';

/**
 * What a guest pays: as much as the bill falls by, so that all guests together pay exactly what it came to, taxes and all,
 * however each of their sums would be rounded.
 */
export function priceGuest(
  cart: Cart,
  bill: ActiveTab,
  wanted: readonly SplitWireLine[],
  locale: string,
): PricedPayment {
  const price: PriceLines = (lines, discount) => getTotals(cartOfGuest(cart, lines, discount));
  const payment = pricePayment(bill, wanted, price, (lines) =>
    projectActiveTabLines({ lines }, locale, getCatalog().knownItemsById),
  );
  const { left } = takeOff(bill, wanted, 'guest');
  const rest = getTotals(followBill(cart, left, locale));
  return { ...payment, totals: fallOf(getTotals(cart), rest, payment.totals) };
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

export const planSplitPayment = (bill: ActiveTab, lines: SplitWireLine[]): SplitPaymentPlan => ({
  childId: secureUuidV4(),
  split: {
    parent_id: bill.id,
    client_event_id: newClientEventId(),
    lines,
    bill_updated_at: bill.updated_at,
  },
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
  ownId: undefined,
});
