import type { Translate } from '../i18n/translate';
import { withCustomerName } from '../order/customerName';
import { NO_PLATFORM_ORDER, platformQueueLabel, platformRef } from '../order/salesPlatform';
import { getTillKind } from '../order/tillKind';
import type { Cart } from './cart';

/** "GoFood F-1234"; null for an order of the outlet's own guests. */
export const platformLabelOf = ({
  platform,
  platformOrder = NO_PLATFORM_ORDER,
}: Partial<Pick<Cart, 'platform' | 'platformOrder'>>): string | null =>
  platform ? platformQueueLabel(platform, platformRef(platform, platformOrder)) : null;

/** As people call the order: by its table, else by how it is served, its number and who waits for it. */
export function cartIdentity(
  cart: Pick<Cart, 'orderType' | 'table' | 'guests' | 'orderNumber' | 'customerName' | 'delivery'> &
    Partial<Pick<Cart, 'platform' | 'platformOrder'>>,
  t: Translate,
): string {
  const { orderType, table, guests, orderNumber, customerName, delivery } = cart;
  if (orderType !== 'dinein' || !table) {
    // Where everything is sold in one way, its name says nothing.
    const isOnlyWay = getTillKind().orderTypes.every((type) => type === orderType);
    const way = t(isOnlyWay ? 'order.title' : `orderType.${orderType}`);
    const place = [platformLabelOf(cart) ?? way, orderNumber].filter(Boolean).join(' · ');
    const recipient = orderType === 'delivery' && delivery.recipient.trim();
    return withCustomerName(place, recipient || customerName);
  }
  const { code } = table;
  const place =
    guests > 0 ? t('sellCart.tableGuestsTpl', { code, n: guests }) : t('sellCart.tableTpl', { code });
  return withCustomerName(place, customerName);
}
