import type { RecentOrder, RecentOrderPage, RefundsIssued } from '@meradin/wire/transactions/recentOrders';
import { onCacheWipe } from '../cache/cacheWipe';
import { apiFetch } from '../http/client';
import { subscribeTakenWrites } from '../write/takenWrites';
import {
  loadCachedRecentOrders,
  type RecentOrdersQuery,
  recentOrdersDiskKey,
  saveCachedRecentOrders,
} from './recentOrdersCache';

export type {
  RecentOrder,
  RecentOrderLine,
  RecentOrderPayment,
  RefundsIssued,
} from '@meradin/wire/transactions/recentOrders';

const lists = new Map<string, RecentOrder[]>();
const refundsIssued = new Map<string, RefundsIssued>();
onCacheWipe(clearRecentOrdersCache);
subscribeTakenWrites(clearRecentOrdersCache);

/** What is kept lacks a sale that was made since. */
export function clearRecentOrdersCache(): void {
  lists.clear();
  refundsIssued.clear();
}

/** For use while drawing. */
export const getCachedRecentOrders = (query: RecentOrdersQuery): RecentOrder[] | null =>
  lists.get(recentOrdersDiskKey(query)) ?? null;

export const getCachedRefundsIssued = (query: RecentOrdersQuery): RefundsIssued | undefined =>
  refundsIssued.get(recentOrdersDiskKey(query));

export async function loadCachedRecentOrdersAsync(query: RecentOrdersQuery): Promise<RecentOrder[] | null> {
  const known = getCachedRecentOrders(query) ?? (await loadCachedRecentOrders(query));
  if (known) lists.set(recentOrdersDiskKey(query), known);
  return known ?? null;
}

/** In memory at once; nobody needs to wait for the file. */
export function keepRecentOrders(query: RecentOrdersQuery, orders: RecentOrder[], truncated = false): void {
  lists.set(recentOrdersDiskKey(query), orders);
  void saveCachedRecentOrders(query, orders, truncated);
}

const readPage = (parts: [name: string, value: string | number | undefined][]) => {
  const asked = parts.flatMap(([name, value]) => (value ? [[name, String(value)]] : []));
  return apiFetch<RecentOrderPage>(`/v1/orders/recent?${new URLSearchParams(asked)}`);
};

/** One page of the outlet's orders, the latest first. */
export async function listRecentOrders(query: RecentOrdersQuery): Promise<RecentOrder[]> {
  const { updatedSince, since, ...rest } = query;
  const from = query.from || since;
  const { orders, truncated } = await readPage([
    ['outlet_id', query.outletId],
    ['customer_id', query.customerId],
    ['limit', query.limit],
    updatedSince ? ['updated_since', updatedSince] : query.from ? ['from', query.from] : ['since', since],
    ['to', query.to],
    ['payment_method', query.paymentMethod],
    ['status', query.status],
    ['window', query.window],
  ]);
  // What has changed is no list of what there is: kept, it would hide all the rest.
  if (!updatedSince) keepRecentOrders({ ...rest, ...(from && { from }) }, orders, truncated);
  return orders;
}

const MOST_FOUND = 20;

/** The latest with this on their paper, however old. Nothing of it is kept as a list. */
export const findRecentOrders = async (outletId: string, number: string): Promise<RecentOrder[]> =>
  (
    await readPage([
      ['outlet_id', outletId],
      ['number', number],
      ['limit', MOST_FOUND],
    ])
  ).orders;

export interface AllRecentOrders {
  orders: RecentOrder[];
  /** There are more than were read. */
  truncated: boolean;
  refundsIssued?: RefundsIssued;
}

const MOST_PAGES = 10;

/** Page after page; `onPage` gets what has come as long as there is more. */
export async function listRecentOrdersAll(
  query: Omit<RecentOrdersQuery, 'customerId' | 'updatedSince' | 'since'>,
  mostPages = MOST_PAGES,
  onPage?: (soFar: AllRecentOrders) => void,
): Promise<AllRecentOrders> {
  const found = await collectRecentPages(
    (offset) =>
      readPage([
        ['outlet_id', query.outletId],
        ['limit', query.limit],
        ['from', query.from],
        ['to', query.to],
        ['payment_method', query.paymentMethod],
        ['status', query.status],
        ['window', query.window],
        ['offset', String(offset)],
      ]),
    mostPages,
    onPage,
  );
  const key = recentOrdersDiskKey(query);
  if (found.refundsIssued) refundsIssued.set(key, found.refundsIssued);
  else refundsIssued.delete(key);
  keepRecentOrders(query, found.orders, found.truncated);
  return found;
}

export const listRecentOrdersForTotals = async (
  query: Parameters<typeof listRecentOrdersAll>[0],
): Promise<RecentOrder[]> => (await listRecentOrdersAll(query)).orders;

export async function collectRecentPages(
  read: (offset: number) => Promise<RecentOrderPage>,
  mostPages: number,
  onPage?: (soFar: AllRecentOrders) => void,
): Promise<AllRecentOrders> {
  const first = await read(0);
  const issued = first.refunds_issued;
  // The list itself where there is one: the client gives it again when nothing has changed.
  let { orders } = first;
  let offset = first.truncated ? first.next_offset : undefined;
  const soFar = (): AllRecentOrders => ({
    orders,
    truncated: offset !== undefined,
    ...(issued && { refundsIssued: issued }),
  });
  for (let pages = 1; offset !== undefined && pages < mostPages; pages++) {
    onPage?.(soFar());
    const page = await read(offset);
    orders = eachOnce([...orders, ...page.orders]);
    offset = page.truncated ? page.next_offset : undefined;
  }
  return soFar();
}

/** A sale that comes in meanwhile moves the others on, and the next page repeats some. */
function eachOnce(orders: readonly RecentOrder[]): RecentOrder[] {
  const seen = new Set<string>();
  return orders.filter(({ id }) => !seen.has(id) && seen.add(id));
}
