import type { Outlet } from '@meradin/wire/outlet/outlets';
import { appendOrderLines, openTab } from '../api/bills/tabs';
import { type Cart, draftsOf } from '../cart/cart';
import { getTotals } from '../cart/useTotals';
import { effectiveCustomerName } from '../order/customerName';
import { fulfillmentForOrderType } from '../order/orderType';
import { billLines } from '../submit/billLines';
import { buildOpenTabBody } from '../submit/openTabBody';
import { reductionsOf } from '../submit/reductions';

export interface HandedOver {
  orderId: string;
  orderNumber: string | null;
  isQueued: boolean;
  /** By which the round is found in the queue. */
  clientEventId: string;
}

/**
 * The drafts of a cart on their way to the kitchen, on its bill or on a new one. However often it is called, the
 * server takes them once. Rejects when the server refuses them, or when neither it nor the device took them over.
 */
export function kitchenRound(
  cart: Cart,
  outlet: Outlet,
  clientEventId: string,
  /** Where they order by themselves; held back until they have paid, where that comes first. */
  guests?: { payFirst: boolean },
): () => Promise<HandedOver> {
  const { orderId, orderNumber } = cart;
  const keyed = billLines(draftsOf(cart), getTotals(cart));
  const lines = guests?.payFirst ? keyed.map((line) => ({ ...line, hold_for_later: true })) : keyed;
  const options = {
    ...(guests && { byGuests: true }),
    kitchenPrintMode: outlet.kitchen_print_mode ?? 'cashier',
    tableCode: cart.table?.code,
    printKitchenTicketOnline: true,
  } as const;

  if (!orderId) {
    const body = { ...buildOpenTabBody(cart, outlet, lines), client_event_id: clientEventId };
    return async () => {
      const { shown } = reductionsOf(cart);
      const { order_id, order_number, isQueued } = await openTab(body, { ...options, shown });
      return { orderId: order_id, orderNumber: order_number, isQueued, clientEventId };
    };
  }
  const about = {
    ...options,
    outletId: outlet.id,
    orderNumber: orderNumber ?? undefined,
    customerName: effectiveCustomerName(cart.customer, cart.customerName) ?? undefined,
    fulfillmentType: fulfillmentForOrderType(cart.orderType),
    clientEventId,
  };
  return async () => {
    const { isQueued } = await appendOrderLines(orderId, lines, about);
    return { orderId, orderNumber, isQueued, clientEventId };
  };
}
