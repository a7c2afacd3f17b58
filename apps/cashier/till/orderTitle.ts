import type { Translate } from '../i18n/translate';
import type { Cart } from './cart';

/** As people call the order: by its table, else by its number or how it is served. */
export function orderTitle(
  cart: Pick<Cart, 'orderType' | 'table' | 'guests' | 'orderId' | 'orderNumber'>,
  t: Translate,
): string {
  const type = t(`orderType.${cart.orderType}`);
  if (cart.orderType === 'dinein' && cart.table) {
    const { code } = cart.table;
    return cart.guests > 0
      ? t('sellCart.tableGuestsTpl', { code, n: cart.guests })
      : t('sellCart.tableTpl', { code });
  }
  return cart.orderId && cart.orderNumber ? `${type} · ${cart.orderNumber}` : type;
}
