import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { latestActiveTab, refreshActiveTabsSoon } from '../../api/bills/tabsCache';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchMeAccess } from '../../api/session/me';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import { followBill } from '../../bills/followBill';
import type { Cart } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { dueOf, getTotals } from '../../cart/useTotals';
import { refreshCatalog } from '../../catalog/catalogStore';
import { langToLocale } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';
import { matchAppTotal } from '../discount/matchAppTotal';

/** So long a guest waits for a change of prices or taxes. */
const PATIENCE_MS = 2_000;

/** What is paid now. It stays as the guest was told, whatever the till learns meanwhile. */
export interface DueBill {
  cart: Cart;
  totals: CartTotals;
  outlet: Outlet;
  /** Without what was paid ahead. */
  due: number;
  /** The same object for as long as it is one payment, also with another tip. */
  payment?: object;
}

/** The cart with what it costs at this moment; null when there is nothing to pay, or another till has closed it. */
export async function readDueBill(): Promise<DueBill | null> {
  const outlet = getTillOutlet();
  const { orderId, epoch } = getCart();
  if (!outlet) return null;
  if (orderId) {
    const tab = await latestActiveTab(orderId);
    if (getCart().epoch !== epoch) return null;
    if (!tab) {
      refreshActiveTabsSoon(outlet.id);
      return null;
    }
    changeCart((cart) => followBill(cart, tab, langToLocale(currentLang() ?? 'ID')));
  }
  changeCart(matchAppTotal);
  const cart = getCart();
  const totals = getTotals();
  return { cart, totals, outlet, due: dueOf(cart, totals), payment: {} };
}

/** By what the outlet charges now. Without an answer the till goes on with what it knows. */
export async function readRules(): Promise<void> {
  const read = Promise.all([refreshOutletsCache(), fetchMeAccess(), refreshCatalog()]);
  await raceWithTimeout(read, PATIENCE_MS).catch(() => null);
}
