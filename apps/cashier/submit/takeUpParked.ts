import { type BillEnd, whatBecameOf } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { raceWithTimeout } from '../api/write/acknowledgement';
import { getCart } from '../cart/cartStore';
import { changeOrder } from '../cart/changeOrder';
import { localIdOf } from './billLines';
import { saveLiveCart } from './liveCart';
import { discardParked, loadParkedOrders, moveParked, type ParkedOrder } from './parkedOrders';

/** Whether something that was put aside is for the guests of this bill. */
export function isForBill({ bill }: ParkedOrder, tab: ActiveTab): boolean {
  if (!bill) return false;
  if (bill.orderId) return resolveOrderId(bill.orderId) === resolveOrderId(tab.id);
  return tab.lines.some(({ local_id }) => local_id && bill.lineIds.includes(local_id));
}

/** So long a cashier waits to hear it. */
const PATIENCE_MS = 2_000;

/**
 * What became of a bill for which something was put aside. Where its guests have joined others, that now is for the bill
 * of all. Null if nobody can tell.
 */
export async function followParked(outletId: string, orderId: string): Promise<ActiveTab | BillEnd | null> {
  const asked = await raceWithTimeout(whatBecameOf(orderId), PATIENCE_MS).catch(() => null);
  const now = asked?.kind === 'settled' ? asked.result : null;
  if (now && typeof now === 'object') moveParked(outletId, orderId, now.id);
  return now;
}

/** What was put aside of the bill in the cart stands behind it again, so that nobody pays without it. */
export function takeUpParked(tab: ActiveTab): void {
  const { outlet_id, lines } = tab;
  const parked = loadParkedOrders(outlet_id).filter((entry) => isForBill(entry, tab));
  if (parked.length === 0) return;
  const onBill = new Set(lines.map(({ local_id }) => local_id));
  for (const entry of parked) {
    const drafts = entry.order.filter((line) => !onBill.has(localIdOf(line)));
    changeOrder((cart) => ({ ...cart, order: [...cart.order, ...drafts] }), entry);
  }
  // It leaves the list only once the cart with it is stored.
  saveLiveCart(outlet_id, getCart());
  for (const { id } of parked) discardParked(outlet_id, id);
}
