import { orderIsGuests } from '@meradin/domain/booking/seats';
import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import type { Cart } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { servedAgainFor, servedFor } from '../../cart/servedFor';
import { effectiveCustomerName } from '../../order/customerName';
import { getRentalView } from '../session/rentalStore';
import { seatedBills } from '../session/seatedBills';
import type { StartDraft } from './startDraft';

/** An order with nothing but its customer: they may as well be here to play. A delivery has the name of its driver. */
const isOnlyNamed = ({ order, table, orderId, orderType }: Cart) =>
  order.length === 0 && !table && !orderId && orderType !== 'delivery';

/** Whom somebody has chosen at the till before they came to the unit, unless others have ordered there already. */
export function guestAtTill(
  outletId: string,
  tableId: string,
): Pick<StartDraft, 'member' | 'guestName'> | undefined {
  const cart = getCart();
  const { customer, customerName } = cart;
  const name = effectiveCustomerName(customer, customerName);
  if (!name || !isOnlyNamed(cart)) return undefined;
  const bill = seatedBills(getCachedActiveTabs(outletId) ?? [], getRentalView(outletId)).get(tableId);
  const guest = { customer_id: customer?.id ?? null, contact_name: name };
  if (bill && !orderIsGuests(bill, guest)) return undefined;
  return customer ? { member: { id: customer.id, name }, guestName: '' } : { member: null, guestName: name };
}

/** Who plays now isn't the till's next customer any more. Answers how they come back, unless others are there by then. */
export function takeFromTill(memberId: string | null, guestName: string | null): () => void {
  const cart = getCart();
  const { customer, customerName } = cart;
  const isThem = customer
    ? customer.id === memberId
    : guestName !== null && guestName === effectiveCustomerName(null, customerName);
  if (!isThem || !isOnlyNamed(cart)) return () => {};
  changeCart((now) => ({ ...servedFor(now, null), customerName: '' }));
  return () =>
    changeCart((now) =>
      isOnlyNamed(now) && !now.customer && !now.customerName
        ? { ...servedAgainFor(now, cart), customerName }
        : now,
    );
}
