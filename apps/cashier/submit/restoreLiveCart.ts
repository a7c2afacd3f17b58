import { type BillEnd, findActiveTab, loadActiveTabs, whatBecameOf } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { raceWithTimeout } from '../api/write/acknowledgement';
import { type Cart, emptyCart, leaveBill } from '../cart/cart';
import { getCatalog } from '../catalog/useCatalog';
import { localIdOf } from './billLines';
import { cartOfTab } from './cartOfTab';
import { type LiveCart, loadLiveCart } from './liveCart';

/** So long a cashier waits to hear what became of the bill. */
const PATIENCE_MS = 2_000;

interface Restored {
  cart: Partial<Cart> | null;
  /** Of a bill that isn't open any more; the one of all where its guests have joined others. */
  end?: ActiveTab | BillEnd | null;
}

/** The cart of the last run: what is on its bill now, and behind it what wasn't sent. Null when there is none. */
export async function restoreLiveCart(outletId: string, locale: string): Promise<Restored> {
  const stored = loadLiveCart(outletId);
  if (!stored?.orderId) return { cart: stored };
  const { orderId } = stored;
  await loadActiveTabs(outletId);
  const asked = await raceWithTimeout(whatBecameOf(orderId), PATIENCE_MS).catch(() => null);
  const now = asked?.kind === 'settled' ? asked.result : findActiveTab(orderId);
  if (now && typeof now === 'object') {
    const cart = behindBill(stored, now, locale);
    return now.id === resolveOrderId(orderId) ? { cart } : { cart, end: now };
  }
  // Also when nobody can tell, since a second bill charges nothing twice.
  return { cart: leaveBill({ ...emptyCart, ...stored }), end: now };
}

/** A bill as it is now, and behind it the drafts that it doesn't have yet. */
export function behindBill(
  { order, tip, nextType }: Pick<LiveCart, 'order' | 'tip' | 'nextType'>,
  tab: ActiveTab,
  locale: string,
): Partial<Cart> {
  const bill = cartOfTab(tab, locale, getCatalog().knownItemsById);
  // A round may have reached the bill right before the program ended.
  const onBill = new Set(tab.lines.map(({ local_id }) => local_id));
  return {
    ...bill,
    nextType,
    order: [...(bill.order ?? []), ...order.filter((line) => !onBill.has(localIdOf(line)))],
    // Another till may have heard that they give less, or none.
    tip: tab.tip_amount ?? tip,
  };
}
