import type { ActiveTab } from '../api/bills/tabsView';
import { changeCart, getCart } from '../cart/cartStore';
import { getCatalog } from '../catalog/useCatalog';
import { langToLocale } from '../i18n/lang';
import { currentLang } from '../i18n/translate';
import { cartOfTab } from '../submit/cartOfTab';
import { tellQuietly } from '../submit/reductions';
import { swapTo } from '../submit/swapTo';
import { takeUpParked } from '../submit/takeUpParked';
import { followBill } from './followBill';

const locale = () => langToLocale(currentLang() ?? 'ID');

/** Goes on with an open bill. Answers whether something had to be put aside for it. */
export function resumeTab(tab: ActiveTab): boolean {
  const isHere = getCart().orderId === tab.id;
  const isPutAside = !isHere && swapTo(tab.outlet_id, cartOfTab(tab, locale(), getCatalog().knownItemsById));
  takeUpParked(tab);
  return isPutAside;
}

/** What was tapped so far turns out to be for guests who have a bill already. */
export function joinTab(tab: ActiveTab): void {
  const { orderId, discount, promotions, approval } = getCart();
  changeCart((cart) => followBill(cart, tab, locale()));
  const isReduced = orderId === null && (discount !== null || promotions.length > 0);
  if (isReduced && !getCart().promotions.some(({ isHeld }) => isHeld)) {
    changeCart((cart) => ({ ...cart, discount, promotions, approval }));
    tellQuietly(getCart());
  }
  takeUpParked(tab);
}
