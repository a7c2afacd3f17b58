import type { RecentOrder } from '@meradin/wire/transactions/recentOrders';
import { files } from '../../platform/storage/files';
import { persistCacheFile, removeCacheFile } from '../cache/cacheEpoch';
import { onCacheWipe } from '../cache/cacheWipe';

export interface RecentOrdersQuery {
  outletId: string;
  customerId?: string;
  /** Of one page. */
  limit?: number;
  /** Only what changed since then: nothing to show as a list. */
  updatedSince?: string;
  from?: string;
  /** The older name of `from`. */
  since?: string;
  to?: string;
  paymentMethod?: string;
  status?: string;
  /** "settled": the range is about when orders were paid, else about when they were opened. */
  window?: string;
}

/** Every period of every day has a key of its own: a till that runs for weeks must not keep them all. */
const KEPT_LISTS = 8;

interface SavedList {
  orders: RecentOrder[];
  /** In milliseconds. */
  savedAt: number;
  /** The period has more than these. */
  truncated?: boolean;
}

const lists = new Map<string, SavedList>();
const reading = new Map<string, Promise<RecentOrder[] | undefined>>();
onCacheWipe(forget);

function forget() {
  lists.clear();
  reading.clear();
}

export function recentOrdersDiskKey(query: RecentOrdersQuery): string {
  const { outletId, limit, from, to, paymentMethod, status, window, customerId } = query;
  const parts = [outletId, limit, from, to, paymentMethod, status, window].map((part) => part ?? '');
  return [...parts, ...(customerId ? [`c:${customerId}`] : [])].join('|');
}

/** One list for each outlet, and one beside it for what a single customer bought. */
const pathOf = (outletId: string, isHistory: boolean) =>
  `${files.documentDirectory}meradin-recent-orders-v1-${outletId}${isHistory ? '-member' : ''}.json`;

const pathFor = ({ outletId, customerId }: RecentOrdersQuery) => pathOf(outletId, customerId !== undefined);

function keep(key: string, list: SavedList) {
  lists.delete(key);
  lists.set(key, list);
  const [oldest] = lists.keys();
  if (lists.size > KEPT_LISTS && oldest !== undefined) lists.delete(oldest);
}

export const recentOrdersSavedAt = (query: RecentOrdersQuery): number | null =>
  lists.get(recentOrdersDiskKey(query))?.savedAt ?? null;

export const isRecentOrdersCut = (query: RecentOrdersQuery): boolean =>
  lists.get(recentOrdersDiskKey(query))?.truncated === true;

/** The sales of a period that any of the outlet's lists has, the latest first: without a connection, some beat none. */
export function knownSalesWithin(
  outletId: string,
  { from, to }: { from: string; to: string },
): RecentOrder[] {
  const found = new Map<string, RecentOrder>();
  const own = [...lists].filter(([key]) => key.startsWith(`${outletId}|`));
  for (const order of own.flatMap(([, { orders }]) => orders)) {
    const { id, closed_at, updated_at } = order;
    const known = found.get(id);
    if (!closed_at || closed_at < from || closed_at >= to) continue;
    if (!known || known.updated_at < updated_at) found.set(id, order);
  }
  return [...found.values()].sort((a, b) => (a.closed_at! < b.closed_at! ? 1 : -1));
}

/** In any list that this run has shown. */
export function findKnownSale(orderId: string): RecentOrder | undefined {
  for (const { orders } of lists.values()) {
    const order = orders.find(({ id }) => id === orderId);
    if (order) return order;
  }
  return undefined;
}

export async function loadCachedRecentOrders(query: RecentOrdersQuery): Promise<RecentOrder[] | undefined> {
  const key = recentOrdersDiskKey(query);
  const known = lists.get(key)?.orders ?? reading.get(key);
  if (known || files.documentDirectory === null) return known;
  const read = readFile(query, key).finally(() => {
    if (reading.get(key) === read) reading.delete(key);
  });
  reading.set(key, read);
  return read;
}

async function readFile(query: RecentOrdersQuery, key: string): Promise<RecentOrder[] | undefined> {
  const path = pathFor(query);
  try {
    const text = await files.readText(path);
    const file = text === null ? null : JSON.parse(text);
    // Emptied meanwhile, or something newer has come from the server.
    if (!reading.has(key)) return undefined;
    if (lists.has(key)) return lists.get(key)?.orders;
    if (file?.outletId !== query.outletId || file.key !== key || !Array.isArray(file.orders))
      return undefined;
    keep(key, {
      orders: file.orders,
      savedAt: Number(file.savedAt) || 0,
      truncated: file.truncated === true,
    });
    return file.orders;
  } catch {
    await removeCacheFile(path).catch(() => {});
    return undefined;
  }
}

/** In memory at once; nobody needs to wait for the file. */
export async function saveCachedRecentOrders(
  query: RecentOrdersQuery,
  orders: RecentOrder[],
  truncated = false,
): Promise<void> {
  const key = recentOrdersDiskKey(query);
  // The client gives the very same list when the server says that nothing has changed.
  const isKnown = lists.get(key)?.orders === orders;
  const savedAt = Date.now();
  keep(key, { orders, savedAt, truncated });
  if (isKnown || files.documentDirectory === null) return;
  const file = { savedAt, outletId: query.outletId, key, orders, truncated };
  await persistCacheFile(pathFor(query), JSON.stringify(file)).catch(() => {});
}

export async function clearRecentOrdersDiskCache(outletIds: readonly string[]): Promise<void> {
  forget();
  if (files.documentDirectory === null) return;
  const paths = outletIds.flatMap((id) => [pathOf(id, false), pathOf(id, true)]);
  for (const path of paths) await removeCacheFile(path).catch(() => {});
}
