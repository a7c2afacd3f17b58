import { piecesAfter } from '@meradin/domain/stock/dualUnit';
import { snapshotAfterOpenBills } from '@meradin/domain/stock/openBills';
import {
  type FreeStock,
  type KnownStock,
  levelsToStockMap,
  roundQuantity,
  type SizeLevel,
  type StockMap,
  type StockSnapshot,
  snapshotOf,
  stockMapAfter,
} from '@meradin/domain/stock/stockSnapshot';
import { allOf } from '../../platform/allOf';
import { fetchItemLevels, getCachedInventoryLevels, subscribeInventoryLevels } from './inventoryLevels';
import { subscribeUnsentTakes, type Takes, takesMissingIn, unsentTakes } from './unsentTakes';

const EMPTY: StockMap = new Map();
/** `shown` are the levels without the takes. */
let known: { levels: readonly SizeLevel[]; takes: Takes; shown: KnownStock } | undefined;

/** What the outlet has of each item, without what this till has sold meanwhile. The same map until that changes. */
export function getStockMap(outletId: string): StockMap {
  const levels = getCachedInventoryLevels(outletId);
  if (!levels) return EMPTY;
  const takes = unsentTakes(outletId);
  if (known?.levels !== levels || known.takes !== takes) {
    const left = withoutTakes(levels, takes);
    const stock = known ? stockMapAfter(known.shown, left) : levelsToStockMap(left);
    known = { levels, takes, shown: { levels: left, stock } };
  }
  return known.shown.stock;
}

export function subscribeStockMap(listener: () => void): () => void {
  const ends = [subscribeInventoryLevels(listener), subscribeUnsentTakes(listener)];
  return allOf(ends);
}

const withoutTakes = (levels: readonly SizeLevel[], takes: Takes): readonly SizeLevel[] =>
  takes.size === 0
    ? levels
    : levels.map((level) => {
        const taken = takes.get(level.item_variant_id);
        return taken
          ? {
              ...level,
              quantity: String(roundQuantity(Number(level.quantity) - taken.quantity)),
              pieces: piecesAfter(level, taken),
            }
          : level;
      });

/** Asks the server again, before a sale is refused. Rejects without an answer. */
export async function fetchItemStock(outletId: string, itemId: string): Promise<StockSnapshot | undefined> {
  const { levels, read } = await fetchItemLevels(outletId, itemId);
  return levels.length > 0 ? snapshotOf(withoutTakes(levels, takesMissingIn(read, outletId))) : undefined;
}

const freeOf = new WeakMap<StockSnapshot, FreeStock>();

/** What is left for whoever orders next: nothing of what lies on open bills. */
export function freeStock(itemId: string, snapshot: StockSnapshot | undefined): FreeStock | undefined {
  if (!snapshot) return undefined;
  let free = freeOf.get(snapshot);
  if (!free) {
    free = snapshotAfterOpenBills(snapshot, itemId, null);
    freeOf.set(snapshot, free);
  }
  return free;
}
