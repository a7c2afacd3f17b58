import type { Cart } from '../../cart/cart';
import { cartIdentity, platformLabelOf } from '../../cart/cartIdentity';
import type { Translate } from '../../i18n/translate';
import { I } from '../../kit/icons/I';
import { type CustomerChipState, customerChipState } from '../../order/customerName';

/** Where the order goes: a table with its guests, a name that is called out, or who gets it brought. */
export function contextChipText(
  cart: Pick<
    Cart,
    | 'orderType'
    | 'table'
    | 'guests'
    | 'orderNumber'
    | 'customerName'
    | 'delivery'
    | 'platform'
    | 'platformOrder'
  >,
  t: Translate,
  hasTables = true,
  /** Nothing beside it says how the order is served. */
  isAlone = false,
) {
  const { orderType, table, customerName, delivery } = cart;
  if (orderType === 'dinein')
    return {
      icon: hasTables ? I.Armchair : I.Plate,
      label: t(hasTables ? 'topbar.table' : 'orderType.dinein'),
      value: table ? cartIdentity({ ...cart, customerName: '' }, t) : '',
    };
  return orderType === 'takeaway'
    ? {
        icon: I.Bag,
        label: t(isAlone ? 'orderType.takeaway' : 'topbar.queue'),
        value: [platformLabelOf(cart), customerName].filter(Boolean).join(' · '),
      }
    : { icon: I.Bike, label: t('topbar.delivery'), value: delivery.recipient.trim() || customerName };
}

/** Whom the order is for, as long as the chip beside it doesn't say the name. */
export const cartCustomer = (
  cart: Pick<Cart, 'orderType' | 'customer' | 'customerName'>,
): CustomerChipState =>
  customerChipState(cart.customer?.name, cart.orderType === 'dinein' ? cart.customerName : '');
