import { errorStatus, gotNoAnswer } from '../api/http/errors';
import { clockNow } from '../api/http/serverClock';
import { adjustInventory, receiveInventory } from '../api/stock/stockMovements';
import { createStore } from '../platform/createStore';
import { recountOf } from './dualUnit/bothTyped';
import { receivedLine } from './receivedLine';
import {
  dropEntry,
  entryQuantity,
  foundInEntry,
  markAnswered,
  markSent,
  priceOf,
  readyEntries,
  type StockEntry,
  stockDraft,
} from './stockDraft';

export const isStockSaving = createStore(false);

export interface SavedStock {
  saved: {
    entry: StockEntry;
    /** Of a count: by how many it differs from what was expected. */
    delta?: number;
    isRecounted?: boolean | undefined;
    /** Of what was thrown away. */
    wasteId?: string | undefined;
  }[];
  /** Of a count: tills that still hold sales. One that is merely off says nothing of these figures. */
  unsynced?: number;
  /** What wasn't saved, and why. */
  left: StockEntry[];
  failure?: unknown;
}

/** Sends everything that was typed, one after another, and stops where something fails: the rest stays typed. */
export async function saveStock(outletId: string, approval?: string): Promise<SavedStock> {
  const saved: SavedStock['saved'] = [];
  if (isStockSaving.get()) return { saved, left: [] };
  isStockSaving.set(true);
  const entries = readyEntries(stockDraft.get());
  let unsynced = 0;
  try {
    for (const [at, { variantId }] of entries.entries()) {
      // Somebody may have corrected it while those before it were sent.
      const entry = stockDraft.get().get(variantId);
      if (!entry || entryQuantity(entry) === null) continue;
      markSent(variantId);
      try {
        const answer = await send(outletId, entry, approval);
        saved.push({
          entry,
          wasteId: answer?.waste_id,
          ...(entry.intent === 'count' && answer && { delta: Number(answer.delta) }),
          isRecounted: answer?.is_recounted,
        });
        const holding = answer?.unsynced_tills?.filter(({ unsent }) => unsent > 0) ?? [];
        unsynced = Math.max(unsynced, holding.length);
        dropEntry(entry.variantId);
      } catch (failure) {
        markAnswered(entry.variantId, gotNoAnswer(failure) || (errorStatus(failure) ?? 0) >= 500);
        return { saved, left: entries.slice(at), failure };
      }
    }
    return { saved, left: [], unsynced };
  } finally {
    isStockSaving.set(false);
  }
}

function send(outlet_id: string, entry: StockEntry, approval?: string) {
  const { variantId: item_variant_id, eventId: client_event_id, intent, reason, note } = entry;
  const about = { client_event_id, outlet_id, item_variant_id };
  const ago_ms = entry.at && Math.max(0, Math.round(clockNow() - entry.at));
  const quantity = entryQuantity(entry)!;
  const found = foundInEntry(entry);
  switch (intent) {
    case 'count':
      return adjustInventory(
        {
          ...about,
          ago_ms,
          movement_type: 'count_correction',
          ...(found && entry.both ? recountOf(found, entry.both) : { count_to: String(quantity) }),
        },
        approval,
      );
    case 'waste':
      return adjustInventory(
        {
          ...about,
          ago_ms,
          movement_type: 'waste',
          quantity: String(-quantity),
          reason,
          ...(note && { note }),
          ...(found?.isCounted && { pieces: String(found.pieces) }),
        },
        approval,
      );
    case 'in': {
      const lines = [{ item_variant_id, ...receivedLine({ ...entry, price: priceOf(entry) }, quantity) }];
      return receiveInventory({ client_event_id, outlet_id, lines }, approval).then(() => undefined);
    }
  }
}
