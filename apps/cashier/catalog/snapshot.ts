import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { cacheEpoch, isCurrentCacheEpoch } from '../api/cache/cacheEpoch';
import { onCacheWipe } from '../api/cache/cacheWipe';
import { type ItemList, mergeItems } from '../api/catalog/items';
import { getPairing } from '../api/device/pairing';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { CATALOG_KEY } from '../api/storage/keys';
import { buildCatalogMaps, type CatalogMaps } from './catalogMaps';
import { FIRST_TILES_KEY } from './firstTiles';

/** Raise it when prices change their form: older snapshots then keep their items, but not these fields. */
const PAYLOAD_VERSION = 5;
const PRICING_FIELDS = [
  'wholesale_price_minor',
  'qty_price_tiers',
  'channel_prices',
  'outlet_channels',
] as const;

const CHANGES_KEY = `${CATALOG_KEY}.changes`;
const SYNC_KEY = `${CATALOG_KEY}.lastSyncAt`;

type Entries<T> = [id: string, record: T][];

interface CatalogSnapshot {
  savedAt: number;
  payloadVersion: number;
  tenantId?: string;
  itemsById: Entries<CatalogItem>;
  categoriesById?: Entries<CatalogCategory>;
  /** What isn't sold, or isn't any more. */
  otherItems?: CatalogItem[];
  /** With it, the next start asks the server only for what has changed since. */
  cursor?: string;
}

/** Written instead of the whole snapshot, which takes long with many items, while few of them have changed. */
interface SnapshotChanges {
  /** The `savedAt` of the snapshot that it belongs to. */
  of: number;
  cursor: string;
  items: CatalogItem[];
  categories: CatalogCategory[];
}

export interface StoredCatalog extends CatalogMaps {
  savedAt: number;
  /** Its prices are missing, because an older version wrote them. */
  shapeStale?: true;
  list?: ItemList;
}

/** What lies in the store, as long as nobody else has written there. */
let stored: { text: string | null; changes: string | null; catalog: StoredCatalog } | null = null;
/** The items as the whole snapshot holds them. */
let written: { savedAt: number; items: ReadonlySet<CatalogItem> } | null = null;
/** The lists with their changes. */
let latest: { items: readonly CatalogItem[]; categories: string } | null = null;

/** The whole is written anew once this part of it has changed. */
const MANY_CHANGES = 1 / 20;

onCacheWipe(clearCachedCatalog);

export function clearCachedCatalog(): void {
  stored = null;
  written = null;
  latest = null;
  quietly(() => {
    for (const key of [CATALOG_KEY, CHANGES_KEY, SYNC_KEY, FIRST_TILES_KEY]) deleteSync(key);
  });
}

export const markCatalogSynced = (): void => quietly(() => setStringSync(SYNC_KEY, `${Date.now()}`));

export function getCatalogLastSyncAt(): number | null {
  const text = getStringSync(SYNC_KEY);
  const time = text ? Number(text) : Number.NaN;
  return Number.isFinite(time) ? time : null;
}

/**
 * JSON without letters from outside Latin-1. A single one of them, such as a Chinese name, would make browsers hold all
 * of a text in two bytes for each letter, and the start reads twice as much.
 */
const narrowJson = (value: object): string =>
  JSON.stringify(value).replace(
    /[^\0-\xff]/g,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/** A store that is full costs only the next start its speed. */
function quietly(work: () => void): void {
  try {
    work();
  } catch (error) {
    console.warn('catalog: not stored', error);
  }
}

/** Nothing is written once the person or business has changed since `epoch`. */
export function saveCachedCatalog(maps: CatalogMaps, epoch = cacheEpoch()): void {
  if (isCurrentCacheEpoch(epoch)) writeWhole(maps);
}

function writeWhole({ itemsById, knownItemsById, categoriesById }: CatalogMaps, list?: ItemList): void {
  const savedAt = Math.max(Date.now(), (written?.savedAt ?? 0) + 1);
  const snapshot: CatalogSnapshot = {
    savedAt,
    payloadVersion: PAYLOAD_VERSION,
    tenantId: getPairing()?.tenantId,
    itemsById: [...itemsById],
    categoriesById: [...categoriesById],
    otherItems: [...knownItemsById.values()].filter(({ id }) => !itemsById.has(id)),
    cursor: list?.cursor,
  };
  written = list ? { savedAt, items: new Set(list.items) } : null;
  latest = null;
  quietly(() => {
    setStringSync(CATALOG_KEY, narrowJson(snapshot));
    deleteSync(CHANGES_KEY);
    deleteSync(FIRST_TILES_KEY);
    setStringSync(SYNC_KEY, `${savedAt}`);
  });
}

/**
 * Keeps the server's lists for the next start, with no more writing than the changes call for. Says whether there
 * were any.
 */
export function storeCatalog(list: ItemList, categories: readonly CatalogCategory[], epoch: number): boolean {
  if (!isCurrentCacheEpoch(epoch)) return false;
  const present = categories.filter(({ archived_at }) => !archived_at);
  const next = { items: list.items, categories: JSON.stringify(present) };
  if (latest?.items === next.items && latest.categories === next.categories) {
    markCatalogSynced();
    return false;
  }
  const changed = list.items.filter((item) => !written?.items.has(item));
  if (!written || changed.length > list.items.length * MANY_CHANGES) {
    writeWhole(buildCatalogMaps(list.items, present), list);
  } else {
    const { savedAt: of } = written;
    const changes: SnapshotChanges = { of, cursor: list.cursor, items: changed, categories: present };
    quietly(() => {
      setStringSync(CHANGES_KEY, JSON.stringify(changes));
      // A start must not show former prices. The grid keeps the new ones as soon as it has come to rest.
      deleteSync(FIRST_TILES_KEY);
    });
    markCatalogSynced();
  }
  latest = next;
  return true;
}

/** The catalog of the paired business as it was last stored, once `bringStoredCatalog` has read it. */
export function loadCachedCatalog(): StoredCatalog | null {
  const [text, changes] = [getStringSync(CATALOG_KEY), getStringSync(CHANGES_KEY)];
  const tenantId = getPairing()?.tenantId;
  if (!text || !tenantId) return null;
  if (stored?.text === text && stored.changes === changes) return stored.catalog;
  try {
    const snapshot: CatalogSnapshot | null = JSON.parse(text);
    if (!Array.isArray(snapshot?.itemsById)) return null;
    if (snapshot.tenantId !== tenantId) {
      clearCachedCatalog();
      return null;
    }
    const catalog = catalogOf(snapshot, changes);
    stored = { text, changes, catalog };
    return catalog;
  } catch (error) {
    console.warn('catalog: the stored one could not be read', error);
    clearCachedCatalog();
    return null;
  }
}

function catalogOf(snapshot: CatalogSnapshot, changesText: string | null): StoredCatalog {
  const { savedAt, payloadVersion, itemsById, categoriesById = [], otherItems = [], cursor } = snapshot;
  const items = [...itemsById.map(([, item]) => item), ...otherItems];
  const stored = categoriesById.map(([, category]) => category);
  if (payloadVersion !== PAYLOAD_VERSION)
    return { savedAt, ...buildCatalogMaps(items.map(withoutPricing), stored), shapeStale: true };
  if (!cursor) return { savedAt, ...buildCatalogMaps(items, stored) };

  written = { savedAt, items: new Set(items) };
  const changes: SnapshotChanges | null = JSON.parse(changesText ?? 'null');
  const isChanged = changes?.of === savedAt;
  const categories = isChanged ? changes.categories : stored;
  const list = isChanged
    ? { items: mergeItems(items, changes.items), cursor: changes.cursor }
    : { items, cursor };
  latest = { items: list.items, categories: JSON.stringify(categories) };
  return { savedAt, ...buildCatalogMaps(list.items, categories), list };
}

function withoutPricing(item: CatalogItem): CatalogItem {
  if (!PRICING_FIELDS.some((field) => field in item)) return item;
  const left: Partial<CatalogItem> = { ...item };
  for (const field of PRICING_FIELDS) delete left[field];
  return left as CatalogItem;
}
