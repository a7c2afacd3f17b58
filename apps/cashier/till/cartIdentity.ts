import type { Translate } from '../i18n/translate';
import type { Cart } from './cart';

/** As people call the order: by its table, else by how it is served, its number and who waits for it. */
export function cartIdentity(
  cart: Pick<Cart, 'orderType' | 'table' | 'guests' | 'orderNumber' | 'customerName'>,
  t: Translate,
): string {
  const type = t(`orderType.${cart.orderType}`);
  if (cart.orderType === 'dinein' && cart.table) {
    const { code } = cart.table;
    return cart.guests > 0
      ? t('sellCart.tableGuestsTpl', { code, n: cart.guests })
      : t('sellCart.tableTpl', { code });
  }
  return [type, cart.orderNumber, cart.customerName].filter(Boolean).join(' · ');
}
