import { createCoalescer } from '../api/async';
import { getPairing } from '../api/device/pairing';
import { clockNow } from '../api/http/serverClock';
import { preload } from '../api/preload';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import {
  keepRecentOrders,
  listRecentOrders,
  listRecentOrdersAll,
  loadCachedRecentOrdersAsync,
} from '../api/transactions/recentOrders';
import { isRecentOrdersCut } from '../api/transactions/recentOrdersCache';
import { subscribeTakenWrites } from '../api/write/takenWrites';
import { salesQuery } from './api/salesQuery';
import { txPeriodRange } from './api/txPeriod';
import { mergeChanges, newestChange } from './list/mergeChanges';
import { outletDayOffsetMin } from './states/outletDayOffset';

/** How much of the selling may be missing when the connection goes. Each time the whole list is written. */
const KEEP_UP_MS = 5 * 60_000;
const MOST_CHANGES = 200;

/** Once, when the program starts. */
export function startTransactions(): void {
  preload.refreshOutlet.push(readTodaysSales);
  const keepUp = createCoalescer(() => {
    const outletId = getPairing()?.outletId;
    if (outletId) readTodaysSales(outletId).catch(() => undefined);
  }, KEEP_UP_MS);
  subscribeTakenWrites(keepUp.trigger);
  // Another till sells, and this one may lose its connection before anybody looks at the list.
  onOrderStreamSignal((_outlet, { kind }) => kind === 'order_changed' && keepUp.trigger());
}

/** So that they are there at once, and also when the connection goes. */
export async function readTodaysSales(outletId: string): Promise<void> {
  const today = txPeriodRange('today', clockNow(), null, outletDayOffsetMin(outletId))!;
  const query = salesQuery(outletId, today);
  const known = await loadCachedRecentOrdersAsync(query);
  if (known?.length) {
    const updatedSince = newestChange(known);
    const changed = await listRecentOrders({ outletId, updatedSince, limit: MOST_CHANGES });
    const merged = changed.length < MOST_CHANGES && mergeChanges(known, changed, today);
    if (merged) return keepRecentOrders(query, merged, isRecentOrdersCut(query));
  }
  await listRecentOrdersAll(query);
}
