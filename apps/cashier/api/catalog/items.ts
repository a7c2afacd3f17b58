import { tempOutAt } from '@meradin/domain/catalog/tempOut';
import type { CatalogItem, CatalogItemList } from '@meradin/wire/catalog/items';
import { cacheEpoch, isCurrentCacheEpoch } from '../cache/cacheEpoch';
import { onCacheWipe } from '../cache/cacheWipe';
import { getPairing } from '../device/pairing';
import { apiFetch } from '../http/client';
import { getToken } from '../http/tokens';
import { onCatalogStreamSignal } from '../stream/streamSignals';

/** A little less than the minute after which an open till asks again. */
const FRESH_MS = 55_000;

/** The whole list, archived items included, and up to which change of the server it goes. */
export interface ItemList {
  items: readonly CatalogItem[];
  cursor: string;
}

interface CachedList extends ItemList {
  /** Of `performance.now()`, since the device's clock may jump. */
  readAt: number;
}

let cached: CachedList | null = null;
/** Survives an invalidation, so that the next read is about the changes alone. */
let last: ItemList | null = null;
let reading: Promise<readonly CatalogItem[]> | null = null;
/** What was asked for before the latest invalidation may be older than the write that caused it. */
let invalidations = 0;

onCacheWipe(() => {
  invalidateItemsCache();
  last = null;
});

// Also while no screen follows the menu, such as during the count of the drawer.
onCatalogStreamSignal('catalog_changed', invalidateItemsCache);

export const getCachedItems = (): readonly CatalogItem[] | null => cached?.items ?? null;
/** For storing the list, so that the next start asks only for what changes from here on. */
export const getItemList = (): ItemList | null => last;

/** Puts back the list of an earlier run. It counts as old, so the first read refreshes it. */
export function restoreItemList(list: ItemList): void {
  if (last) return;
  last = list;
  cached = { ...list, readAt: Number.NEGATIVE_INFINITY };
}

/** After every write to an item. */
export function invalidateItemsCache(): void {
  cached = null;
  reading = null;
  invalidations++;
}

/**
 * Answers at once from memory while there is a list, and refreshes an old one behind it. With `current` it waits
 * for the fresh one. Only a first read can fail.
 */
export async function fetchItems(holder?: { current: boolean }): Promise<readonly CatalogItem[]> {
  const known = cached;
  if (!known) return fetchCurrentItems();
  const current = fetchCurrentItems().catch(() => known.items);
  return holder?.current ? current : known.items;
}

/** Of which outlet the list says what is sold out. */
let marksOf: string | undefined;
/** Who has asked for it: others may see more of an item, or less. */
let readBy: string | null = null;

/** The list as it is now. Fails when the server can't be asked. */
export async function fetchCurrentItems(): Promise<readonly CatalogItem[]> {
  const outletId = getPairing()?.outletId;
  if (marksOf !== undefined && marksOf !== outletId) {
    invalidateItemsCache();
    last = null;
  }
  marksOf = outletId;
  if (readBy !== getToken()) {
    readBy = getToken();
    reading = null;
    invalidations++;
    if (cached) cached = { ...cached, readAt: Number.NEGATIVE_INFINITY };
  }
  return cached && performance.now() - cached.readAt <= FRESH_MS ? cached.items : readOnce();
}

function readOnce(): Promise<readonly CatalogItem[]> {
  if (reading) return reading;
  const mine = fetchItemsFromServer().finally(() => {
    if (reading === mine) reading = null;
  });
  reading = mine;
  return mine;
}

async function fetchItemsFromServer(): Promise<readonly CatalogItem[]> {
  const [epoch, begun] = [cacheEpoch(), invalidations];
  const list = await readChanges(last);
  if (isCurrentCacheEpoch(epoch) && begun === invalidations) {
    last = list;
    cached = { ...list, readAt: performance.now() };
  }
  return list.items;
}

async function readChanges(known: ItemList | null): Promise<ItemList> {
  const query = known ? `?changed_since=${encodeURIComponent(known.cursor)}` : '';
  const { items, is_partial, cursor, total } = await apiFetch<CatalogItemList>(`/v1/items${query}`, {
    revalidateBootReuse: true,
  });
  const read = items.map(asSoldHere);
  const list = is_partial && known ? mergeItems(known.items, read) : read;
  // Items that are deleted for good leave no change behind.
  return known && is_partial && list.length !== total ? readChanges(null) : { items: list, cursor };
}

/** With what is sold out in the till's own outlet alone. */
export function asSoldHere(item: CatalogItem): CatalogItem {
  if (!item.outlet_temp_outs) return item;
  const { outlet_temp_outs: _, ...others } = item;
  const { temp_out_until, temp_out_reason } = tempOutAt(item, getPairing()?.outletId);
  return withTempOut(others, temp_out_until, temp_out_reason);
}

/** Unchanged items stay the very same objects, which is how everything built on them knows. */
export function mergeItems(
  known: readonly CatalogItem[],
  changed: readonly CatalogItem[],
): readonly CatalogItem[] {
  if (changed.length === 0) return known;
  const waiting = new Map(changed.map((item) => [item.id, item]));
  const list = known.map((item) => {
    const next = waiting.get(item.id);
    waiting.delete(item.id);
    return next ?? item;
  });
  return list.concat([...waiting.values()]);
}

/** Shows a sold-out mark at once; without `until` it takes the mark off. */
export function patchCachedItemTempOut(
  itemId: string,
  { until, reason }: { until?: string | null; reason?: string | null },
): readonly CatalogItem[] | null {
  const known = cached;
  const item = known?.items.find(({ id }) => id === itemId);
  if (!known || !item) return known?.items ?? null;
  const marked = withTempOut(item, until, reason);
  cached = { ...known, items: known.items.map((each) => (each === item ? marked : each)) };
  // The next read merges what has changed into this list: a mark that still waits to be sent has to stay in it.
  last = { items: cached.items, cursor: known.cursor };
  return cached.items;
}

export function withTempOut(
  { temp_out_until: _until, temp_out_reason: _reason, ...item }: CatalogItem,
  until?: string | null,
  reason?: string | null,
): CatalogItem {
  return {
    ...item,
    ...(until && { temp_out_until: until }),
    ...(reason && { temp_out_reason: reason }),
  };
}
