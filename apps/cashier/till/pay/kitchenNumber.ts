import { isNotMade } from '@meradin/domain/kitchen/station';
import { findActiveTab } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { isLocalOrderId } from '../../api/write/clientEventId';
import type { Cart } from '../../cart/cart';
import { kitchenCatalog } from '../../kitchen/kitchenCatalog';
import { lineStationResolver } from '../../kitchen/lineStationResolver';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';

/** What stands on the kitchen's ticket where a till printed it before the server had numbered the bill. */
export function kitchenNumberOf({
  orderId,
  orderNumber,
  order,
}: Pick<Cart, 'orderId' | 'orderNumber' | 'order'>): string | undefined {
  const bill = resolveOrderId(orderId ?? '');
  if (bill && !isLocalOrderId(bill)) return findActiveTab(bill)?.kitchen_number;
  return (canPrintKitchenTickets() && isMadeInKitchen(order) && orderNumber) || undefined;
}

/** Nobody is called to fetch what they hold in their hands, nor a haircut. */
function isMadeInKitchen(order: Cart['order']): boolean {
  const stationOf = lineStationResolver(kitchenCatalog());
  return (
    getTillOutlet()?.vertical === 'fnb' &&
    order.some(({ itemId, itemVariantId }) => !isNotMade(stationOf(itemId, itemVariantId)))
  );
}
