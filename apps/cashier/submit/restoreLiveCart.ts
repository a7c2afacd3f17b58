import { latestActiveTab, loadActiveTabs } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { type Cart, emptyCart, leaveBill } from '../cart/cart';
import { getCatalog } from '../catalog/useCatalog';
import { localIdOf } from './billLines';
import { cartOfTab } from './cartOfTab';
import { type LiveCart, loadLiveCart } from './liveCart';

/** The cart of the last run: what is on its bill now, and behind it what wasn't sent. Null when there is none. */
export async function restoreLiveCart(outletId: string, locale: string): Promise<Partial<Cart> | null> {
  const stored = loadLiveCart(outletId);
  if (!stored?.orderId) return stored;
  await loadActiveTabs(outletId);
  // Null when it is paid or gone; and when nobody can tell, since a second bill charges nothing twice.
  const tab = await latestActiveTab(stored.orderId);
  return tab ? behindBill(stored, tab, locale) : leaveBill({ ...emptyCart, ...stored });
}

/** A bill as it is now, and behind it the drafts that it doesn't have yet. */
export function behindBill(
  { order, tip }: Pick<LiveCart, 'order' | 'tip'>,
  tab: ActiveTab,
  locale: string,
): Partial<Cart> {
  const bill = cartOfTab(tab, locale, getCatalog().knownItemsById);
  // A round may have reached the bill right before the program ended.
  const onBill = new Set(tab.lines.map(({ local_id }) => local_id));
  return {
    ...bill,
    order: [...(bill.order ?? []), ...order.filter((line) => !onBill.has(localIdOf(line)))],
    tip: tip || bill.tip,
  };
}
