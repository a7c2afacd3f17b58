import {
  getCachedRecentOrders,
  getCachedRefundsIssued,
  listRecentOrders,
  listRecentOrdersAll,
  loadCachedRecentOrdersAsync,
  type RecentOrder,
  type RefundsIssued,
} from '../../api/transactions/recentOrders';
import {
  isRecentOrdersCut,
  knownSalesWithin,
  recentOrdersSavedAt,
} from '../../api/transactions/recentOrdersCache';
import { type FetchRecord, failedFetch, LOADING_FETCH, okFetch } from '../../kit/load/loadState';
import { salesQuery } from '../api/salesQuery';
import type { TxRange } from '../api/txPeriod';
import { mergeChanges, newestChange } from './mergeChanges';

/** A week of a busy place. */
const MOST_PAGES = 20;
/** More changes than this are read with the whole list. */
const MOST_CHANGES = 200;

export interface TxFeedState {
  /** The latest first; null until something can be shown. */
  orders: RecentOrder[] | null;
  /** The period has more sales than are listed. */
  truncated: boolean;
  refundsIssued?: RefundsIssued;
  savedAt: number | null;
  fetch: FetchRecord;
  error: unknown;
}

export const EMPTY_FEED: TxFeedState = {
  orders: null,
  truncated: false,
  savedAt: null,
  fetch: LOADING_FETCH,
  error: null,
};

/** The outlet's sales of a period: what the device has at once, the server's behind it, and what changes later. */
export function openTxFeed(outletId: string, range: TxRange, tell: (state: TxFeedState) => void) {
  const query = salesQuery(outletId, range);
  let state = EMPTY_FEED;
  let isOpen = true;
  /** Every change up to then is known. */
  let knownUntil = '';

  function show(change: Partial<TxFeedState>) {
    if (!isOpen) return;
    state = { ...state, ...change };
    tell(state);
  }

  function showSaved(orders: RecentOrder[] | null) {
    if (!orders || state.orders) return;
    knownUntil = newestChange(orders);
    show({
      orders,
      truncated: isRecentOrdersCut(query),
      refundsIssued: getCachedRefundsIssued(query),
      savedAt: recentOrdersSavedAt(query),
    });
  }

  async function readAll(): Promise<void> {
    show({ fetch: { ...LOADING_FETCH, at: state.fetch.at } });
    const isEmpty = !state.orders;
    let firstPage = '';
    try {
      const found = await listRecentOrdersAll(query, MOST_PAGES, (soFar) => {
        firstPage ||= newestChange(soFar.orders);
        // Better than nothing, but no match for a saved list.
        if (isEmpty) show({ ...soFar, savedAt: Date.now() });
      });
      // What changed while the later pages were read may be missing in the first.
      knownUntil = firstPage || newestChange(found.orders);
      show({ ...found, savedAt: Date.now(), fetch: okFetch(), error: null });
    } catch (error) {
      const known = state.orders ? [] : knownSalesWithin(outletId, range);
      show({ fetch: failedFetch(error), error, ...(known.length && { orders: known, truncated: true }) });
    }
  }

  /** A week of sales is too much to read again for each new one. */
  async function readChanges(): Promise<void> {
    const { orders, fetch } = state;
    if (!orders || !knownUntil || fetch.status !== 'ok') return readAll();
    const ask = { outletId, updatedSince: knownUntil, limit: MOST_CHANGES };
    const changed = await listRecentOrders(ask).catch(() => null);
    // What is shown stays; the next change or the connection's return asks again.
    if (!changed) return;
    const merged = changed.length < MOST_CHANGES && mergeChanges(orders, changed, range);
    if (!merged) return readAll();
    knownUntil = newestChange(changed) || knownUntil;
    if (merged !== orders) show({ orders: merged, savedAt: Date.now() });
  }

  let isReading = false;
  let isStale = false;
  /** One after the other: an answer must not undo a newer one. */
  async function inTurn(read: () => Promise<void>): Promise<void> {
    isStale = isReading;
    if (isReading) return;
    isReading = true;
    await read();
    isReading = false;
    if (isStale && isOpen) await inTurn(readChanges);
  }

  showSaved(getCachedRecentOrders(query));
  if (!state.orders) void loadCachedRecentOrdersAsync(query).then(showSaved);
  void inTurn(readAll);
  return {
    load: () => inTurn(readAll),
    catchUp: () => inTurn(readChanges),
    close() {
      isOpen = false;
    },
  };
}
