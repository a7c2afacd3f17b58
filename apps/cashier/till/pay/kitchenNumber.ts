import { findActiveTab } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { isLocalOrderId } from '../../api/write/clientEventId';
import type { Cart } from '../../cart/cart';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';

/** What stands on the kitchen's ticket where a till printed it before the server had numbered the bill. */
export function kitchenNumberOf({
  orderId,
  orderNumber,
}: Pick<Cart, 'orderId' | 'orderNumber'>): string | undefined {
  const bill = resolveOrderId(orderId ?? '');
  if (bill && !isLocalOrderId(bill)) return findActiveTab(bill)?.kitchen_number;
  return (canPrintKitchenTickets() && orderNumber) || undefined;
}
