import type { InventoryLevel, InventoryLevelList } from '@meradin/wire/stock/inventory';
import { createChannel } from '../../platform/createChannel';
import { nextMoment } from '../async';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

interface KnownLevels {
  levels: readonly InventoryLevel[];
  cursor: string;
}

/** What each size of the outlet had when the server last said so. */
const cache = createScopedFileCache<KnownLevels>({
  name: 'stock-levels',
  field: 'stock',
  scopeKey: 'outletId',
  isPayload: (value): value is KnownLevels => Array.isArray((value as KnownLevels | null)?.levels),
  // A shop may count 20,000 goods. What a file lacks, the next start reads by its cursor.
  fileEveryMs: 10 * 60_000,
});

export const getCachedInventoryLevels = (outletId: string) => cache.peek(outletId)?.levels;
export const loadCachedInventoryLevels = async (outletId: string) => (await cache.load(outletId))?.levels;
export const clearInventoryLevelsCache = cache.clear;
export const subscribeInventoryLevels = cache.subscribe;

const pathFor = (outletId: string) =>
  `/v1/inventory/levels?outlet_id=${encodeURIComponent(outletId)}&reserved=split`;

/** Which writes of this till an answer about the stock shows. */
export interface LevelsRead {
  /** All that the till knew by then to be with the server. */
  began: number;
  /** And these: the server has a sale before the till hears so. */
  shown: ReadonlySet<string>;
}

const readOf = (began: number, { taken_writes }: InventoryLevelList): LevelsRead => ({
  began,
  shown: new Set(taken_writes),
});

const NEVER: LevelsRead = { began: 0, shown: new Set() };
const reads = new Map<string, LevelsRead>();
/** The one that the known levels come from. */
export const lastLevelsRead = (outletId: string): LevelsRead => reads.get(outletId) ?? NEVER;

const readEnds = createChannel('stock levels read');
/** Also where no level has changed since: they may show more of what this till has sold. */
export const subscribeLevelsRead = readEnds.subscribe;

/** Reads what has changed since the last time. */
export async function refreshInventoryLevelsCache(outletId: string): Promise<void> {
  await cache.refresh(outletId, async () => {
    const began = nextMoment();
    const since = cache.peek(outletId)?.cursor;
    const changed = since ? `&changed_since=${encodeURIComponent(since)}` : '';
    const answer = await apiFetch<InventoryLevelList>(pathFor(outletId) + changed, {
      // Whoever asks for changes wants to know them now, also right after the start.
      revalidateBootReuse: since !== undefined,
    });
    // Another read may have ended meanwhile.
    const known = answer.is_partial ? cache.peek(outletId) : { levels: [], cursor: '' };
    if (!known) throw new Error('stock: the list that this belongs to is gone');
    if (began > lastLevelsRead(outletId).began) reads.set(outletId, readOf(began, answer));
    return merged(known, answer);
  });
  readEnds.emit();
}

function merged(known: KnownLevels, { levels, gone, cursor }: InventoryLevelList): KnownLevels {
  const changes = new Map(levels.map((level) => [level.item_variant_id, level]));
  const left = new Set(gone);
  const kept = known.levels.flatMap((before) => {
    const id = before.item_variant_id;
    const now = changes.get(id);
    changes.delete(id);
    if (left.has(id)) return [];
    // The same object says that nothing has changed.
    return now && JSON.stringify(now) !== JSON.stringify(before) ? now : before;
  });
  const isSame = changes.size === 0 && kept.length === known.levels.length;
  if (isSame && kept.every((level, at) => level === known.levels[at])) {
    return cursor === known.cursor ? known : { levels: known.levels, cursor };
  }
  return { levels: [...kept, ...changes.values()], cursor };
}

/** One item anew, for a till that is about to refuse a sale. */
export async function fetchItemLevels(outletId: string, itemId: string) {
  const began = nextMoment();
  const path = `${pathFor(outletId)}&item_id=${encodeURIComponent(itemId)}`;
  const answer = await apiFetch<InventoryLevelList>(path);
  return { levels: answer.levels, read: readOf(began, answer) };
}
