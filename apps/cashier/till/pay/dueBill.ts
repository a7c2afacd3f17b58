import type { CartTotals } from '@meradin/domain';
import type { Outlet } from '@meradin/wire/outlets';
import { raceWithTimeout } from '../../api/acknowledgement';
import { fetchActiveTab, findActiveTab, refreshActiveTabsSoon } from '../../api/tabsCache';
import type { ActiveTab } from '../../api/tabsView';
import { langToLocale } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';
import type { Cart } from '../cart';
import { changeCart, getCart } from '../cartStore';
import { followBill } from '../rounds/followBill';
import { getTillOutlet } from '../useTillOutlet';
import { dueOf, getTotals } from '../useTotals';

/** So long a guest waits to hear what another till may have taken for the bill. */
const PATIENCE_MS = 2_000;

/** What is paid now. It stays as the guest was told, whatever the till learns meanwhile. */
export interface DueBill {
  cart: Cart;
  totals: CartTotals;
  outlet: Outlet;
  /** Without what was paid ahead. */
  due: number;
}

/** The cart with what it costs at this moment; null when there is nothing to pay, or another till has closed it. */
export async function readDueBill(): Promise<DueBill | null> {
  const outlet = getTillOutlet();
  const { orderId, epoch } = getCart();
  if (!outlet) return null;
  if (orderId) {
    const tab = await latest(orderId);
    if (getCart().epoch !== epoch) return null;
    if (!tab) {
      refreshActiveTabsSoon(outlet.id);
      return null;
    }
    changeCart((cart) => followBill(cart, tab, langToLocale(currentLang() ?? 'ID')));
  }
  const cart = getCart();
  const totals = getTotals();
  return { cart, totals, outlet, due: dueOf(cart, totals) };
}

async function latest(orderId: string): Promise<ActiveTab | null> {
  const read = await raceWithTimeout(fetchActiveTab(orderId), PATIENCE_MS).catch(() => null);
  return read?.kind === 'settled' ? read.result : findActiveTab(orderId);
}
