import { attachTabCustomer } from '../api/bills/tabsChanges';
import type { ActiveTab } from '../api/bills/tabsView';
import { changeCart, getCart } from '../cart/cartStore';
import { nextGuest } from '../cart/nextGuest';
import { getCatalog } from '../catalog/useCatalog';
import { currentLocale } from '../i18n/translate';
import { customerNamePatch } from '../order/customerName';
import { cartOfTab } from '../submit/cartOfTab';
import { tellQuietly } from '../submit/reductions';
import { swapTo } from '../submit/swapTo';
import { takeUpParked } from '../submit/takeUpParked';
import { followBill } from './followBill';

/** Goes on with an open bill. Answers whether something had to be put aside for it. */
export function resumeTab(tab: ActiveTab): boolean {
  const isHere = getCart().orderId === tab.id;
  const bill = cartOfTab(tab, currentLocale(), getCatalog().knownItemsById);
  // An order from the web or an app is taken away; the next guest at the counter may sit down like the one before.
  if (tab.source === 'site' || tab.sales_platform) bill.nextType = nextGuest().orderType;
  const isPutAside = !isHere && swapTo(tab.outlet_id, bill);
  takeUpParked(tab);
  return isPutAside;
}

/** Nobody has said yet whose bill it is: it is theirs for whom the order was begun. */
function withNameOfOrder(tab: ActiveTab): ActiveTab {
  const { orderId, customer, customerName } = getCart();
  const { customer_id, customer_name } = customerNamePatch(customer, customerName);
  if (orderId !== null || !customer_name || tab.customer_id || tab.customer_name) return tab;
  attachTabCustomer(tab.id, customer_id, customer_name).catch((error) =>
    console.warn('bill: its name was refused', error),
  );
  return { ...tab, customer_id, customer_name };
}

/** What was tapped so far turns out to be for guests who have a bill already. */
export function joinTab(tab: ActiveTab): void {
  const { orderId, discount, promotions, approval } = getCart();
  const bill = withNameOfOrder(tab);
  changeCart((cart) => followBill(cart, bill, currentLocale()));
  const isReduced = orderId === null && (discount !== null || promotions.length > 0);
  if (isReduced && !getCart().promotions.some(({ isHeld }) => isHeld)) {
    changeCart((cart) => ({ ...cart, discount, promotions, approval }));
    tellQuietly(getCart());
  }
  takeUpParked(tab);
}
