import type { DualUnitFacts } from '@meradin/domain/stock/dualUnit';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { type PadUnit, padBaseQuantity } from '@meradin/domain/stock/stockUnits';
import type { UnsyncedTill } from '@meradin/wire/stock/inventory';
import type { ClosedCount, CountFigure, OpenCount, StockCount } from '@meradin/wire/stock/stockCounts';
import { createCoalescer } from '../../api/async';
import { apiErrorCode, errorStatus, gotNoAnswer } from '../../api/http/errors';
import { clockNow } from '../../api/http/serverClock';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import {
  cancelStockCount,
  fetchStockCounts,
  finalizeStockCount,
  openStockCount,
  sendCountEntries,
} from '../../api/stock/stockCounts';
import { deleteSync, getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { STOCK_COUNT_PREFIX } from '../../api/storage/keys';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { newClientEventId } from '../../api/write/clientEventId';
import { allOf } from '../../platform/allOf';
import { createStore } from '../../platform/createStore';
import { type BothTyped, type FoundBoth, foundBoth } from '../dualUnit/bothTyped';

/** What somebody counted here and the server doesn't have yet. */
export interface WaitingEntry {
  id: string;
  variantId: string;
  kind: 'set' | 'add';
  quantity: number | null;
  /** Of what is weighed and counted in pieces, too. */
  both?: FoundBoth | undefined;
  /** By the server's clock, as far as it is known. */
  at: number;
}

/** The figure that is being typed. */
export interface Typing {
  variantId: string;
  text: string;
  unit: PadUnit;
  /** Then `text` is the weight. */
  both?: BothTyped | undefined;
  /** So many scans of it, one after another, have led here. */
  scans?: number | undefined;
}

/** What a device that dies in the storeroom must still know afterwards. */
interface Kept {
  waiting: readonly WaitingEntry[];
  typing: Typing | null;
  /** The booking that was sent: until an answer comes, it is sent again as it was. */
  ending: { countId: string; eventId: string; entries: number } | null;
  /** Undefined while nobody knows whether one is being taken. */
  open: Omit<StockCount, 'figures'> | null | undefined;
}

export interface CountDesk extends Kept {
  outletId: string;
  figures: ReadonlyMap<string, CountFigure>;
  last: ClosedCount | null;
  moved: number;
  /** Others may still hold sales that nobody here knows of. */
  tills: readonly UnsyncedTill[];
  isReviewing: boolean;
  /** Why the list couldn't be read, or the entries don't get through. */
  error: unknown;
}

const NOTHING: Kept = { waiting: [], typing: null, ending: null, open: undefined };
const EMPTY: CountDesk = {
  ...NOTHING,
  outletId: '',
  figures: new Map(),
  last: null,
  moved: 0,
  tills: [],
  isReviewing: false,
  error: null,
};
const BATCH = 200;
const AGAIN_MS = 10_000;
const NEWS_MS = 2_000;

export const countDesk = createStore<CountDesk>(EMPTY);
// What waits stays on the device: it belongs to its outlet, and nobody else sees it.

const change = (part: Partial<CountDesk>): void => countDesk.set((desk) => ({ ...desk, ...part }));

/** Also where the next start finds it. */
function keep(part: Partial<CountDesk>): void {
  change(part);
  const { outletId, waiting, typing, ending, open } = countDesk.get();
  const key = STOCK_COUNT_PREFIX + outletId;
  try {
    if (waiting.length === 0 && !typing && !ending && !open) deleteSync(key);
    else
      setStringSync(key, JSON.stringify({ waiting, typing, ending, open: open ?? undefined } satisfies Kept));
  } catch (error) {
    console.warn('stock count: what was typed lives only until the program ends', error);
  }
}

function keptOf(outletId: string): Kept {
  try {
    const kept = JSON.parse(getStringSync(STOCK_COUNT_PREFIX + outletId) ?? 'null');
    return Array.isArray(kept?.waiting) ? { ...NOTHING, ...kept } : NOTHING;
  } catch {
    return NOTHING;
  }
}

/** Keeps up with what others count. Returns the function that ends it. */
export function followCounts(outletId: string): () => void {
  if (countDesk.get().outletId !== outletId) countDesk.set({ ...EMPTY, ...keptOf(outletId), outletId });
  const news = createCoalescer(() => void readCounts(), NEWS_MS);
  const ends = [
    onCatalogStreamSignal('stock_count_changed', news.trigger),
    onCatalogStreamSignal('connected', news.trigger),
    subscribeOnlineStatus((status) => status === 'online' && news.trigger()),
  ];
  news.trigger();
  return () => {
    news.cancel();
    allOf(ends)();
  };
}

export async function readCounts(): Promise<void> {
  const { outletId } = countDesk.get();
  if (!outletId) return;
  try {
    const { open, last, moved, unsynced_tills: tills } = await fetchStockCounts(outletId);
    const desk = countDesk.get();
    if (desk.outletId !== outletId) return;
    change({ last, moved, tills, error: null });
    // What was sent meanwhile is newer than this answer.
    const isOlder = open && desk.open?.id === open.id && open.entries < desk.open.entries;
    if (!isOlder) show(open);
    if (desk.ending && desk.ending.countId !== open?.id) keep({ ending: null });
  } catch (error) {
    if (countDesk.get().outletId === outletId) change({ error });
  }
  void sendWaiting();
}

function show(open: StockCount | null): void {
  if (open) {
    const { figures, ...about } = open;
    change({ figures: new Map(figures.map((figure) => [figure.item_variant_id, figure])) });
    keep({ open: about });
  } else {
    change({ figures: EMPTY.figures, isReviewing: false });
    keep({ open });
  }
}

export async function beginCount(about: Pick<OpenCount, 'scope' | 'category_id'>): Promise<void> {
  const { outletId: outlet_id } = countDesk.get();
  show(await openStockCount({ client_event_id: newClientEventId(), outlet_id, ...about }));
  void sendWaiting();
}

let sending: Promise<boolean> | null = null;
let again: ReturnType<typeof setTimeout> | undefined;

/** Answers whether the server has everything that was counted here. */
export const sendWaiting = (): Promise<boolean> => {
  sending ??= deliver().finally(() => {
    sending = null;
  });
  return sending;
};

async function deliver(): Promise<boolean> {
  clearTimeout(again);
  for (;;) {
    const { open, waiting, outletId } = countDesk.get();
    const batch = waiting.slice(0, BATCH);
    if (batch.length === 0) return true;
    if (!open) return false;
    try {
      const answer = await sendCountEntries(open.id, batch.map(onTheWire));
      const desk = countDesk.get();
      if (desk.outletId !== outletId) return false;
      const sent = new Set(batch.map(({ id }) => id));
      const isNewest = desk.open?.id === open.id && answer.entries >= desk.open.entries;
      const figures = new Map(desk.figures);
      if (isNewest) {
        for (const id of answer.cleared) figures.delete(id);
        for (const figure of answer.figures) figures.set(figure.item_variant_id, figure);
      }
      keep({
        waiting: desk.waiting.filter(({ id }) => !sent.has(id)),
        error: null,
        ...(isNewest && { figures, open: { ...desk.open!, entries: answer.entries } }),
      });
    } catch (error) {
      if (countDesk.get().outletId !== outletId) return false;
      change({ error });
      // Somebody has ended the count. The figures wait for the next one.
      if (apiErrorCode(error) === 'stock_count_closed') show(null);
      else again = setTimeout(() => void sendWaiting(), AGAIN_MS);
      return false;
    }
  }
}

const onTheWire = ({ id, variantId, kind, quantity, both, at }: WaitingEntry) => ({
  id,
  kind,
  item_variant_id: variantId,
  quantity: quantity === null || both?.isWeighed === false ? null : String(roundQuantity(quantity)),
  ...(both?.isCounted && { pieces: String(both.pieces), keep_weight: both.keepsWeight }),
  ago_ms: Math.max(0, Math.round(clockNow() - at)),
});

/** Null takes back what was counted. */
export function enterFigure(
  variantId: string,
  quantity: number | null,
  kind: 'set' | 'add' = 'set',
  both?: FoundBoth,
): void {
  const { waiting } = countDesk.get();
  // A new figure stands in place of all that came before it.
  const others = kind === 'add' ? waiting : waiting.filter((entry) => entry.variantId !== variantId);
  keep({ waiting: [...others, { id: newClientEventId(), variantId, kind, quantity, both, at: clockNow() }] });
  void sendWaiting();
}

/** Opens the pad of a size, or closes it. What was typed for the one before counts. */
export function openCountLine(variantId: string | null, unit?: PadUnit, facts?: DualUnitFacts): void {
  saveTyped();
  const both = facts && { facts, pieces: '' };
  keep({ typing: variantId && unit ? { variantId, unit, text: '', both } : null });
  change({ isReviewing: false });
}

export const typeFigure = (part: Partial<Omit<Typing, 'variantId'>>): void => {
  const { typing } = countDesk.get();
  if (typing) keep({ typing: { ...typing, ...part } });
};

/** What is typed comes to this; null while that is nothing. */
export function foundOf({ text, unit, both }: Typing): FoundBoth | { quantity: number } | 'weigh' | null {
  if (both) return foundBoth({ text, unit, both });
  const quantity = padBaseQuantity(text, unit);
  return quantity === null ? null : { quantity };
}

/** A single scan has only found the goods, and is one of those that are typed. More of them are pieces. */
export const scannedOf = ({ scans }: Typing): number => (scans === 1 ? 1 : 0);

/** "add" for goods of the same kind on another shelf. */
export function saveTyped(kind: 'set' | 'add' = 'set'): void {
  const { typing } = countDesk.get();
  const found = typing && foundOf(typing);
  if (!found || found === 'weigh') return;
  keep({ typing: { ...typing, text: '', both: typing.both && { facts: typing.both.facts, pieces: '' } } });
  const quantity = kind === 'add' ? found.quantity - scannedOf(typing) : found.quantity;
  enterFigure(typing.variantId, quantity, kind, 'pieces' in found ? found : undefined);
}

/** Shows the differences as the server has them, with everything that was counted here. */
export async function reviewCount(): Promise<void> {
  openCountLine(null);
  change({ isReviewing: true });
  if (await sendWaiting()) await readCounts();
}

export const leaveReview = (): void => change({ isReviewing: false });

/** Books the count. Rejects when that fails; without an answer, the next try is the same booking. */
export async function finishCount(approval: string | undefined): Promise<ClosedCount | undefined> {
  const { open, outletId, ending: before } = countDesk.get();
  if (!open) return undefined;
  const ending = before ?? { countId: open.id, eventId: newClientEventId(), entries: open.entries };
  keep({ ending });
  try {
    const last = await finalizeStockCount(ending.countId, ending.entries, {
      eventId: ending.eventId,
      approval,
    });
    keep({ ending: null, typing: null });
    change({ last, error: null });
    show(null);
    void refreshInventoryLevelsCache(outletId);
    void readCounts();
    return last;
  } catch (error) {
    if (!isUnsure(error)) {
      keep({ ending: null });
      await readCounts();
    }
    throw error;
  }
}

const isUnsure = (error: unknown) => gotNoAnswer(error) || (errorStatus(error) ?? 0) >= 500;

/** Throws away what everybody has counted. */
export async function cancelCount(approval: string | undefined): Promise<void> {
  const { open } = countDesk.get();
  if (!open) return;
  await cancelStockCount(open.id, { eventId: open.id, approval });
  keep(NOTHING);
  show(null);
}

/** Figures that came too late for their count. */
export const dropWaiting = (): void => keep({ waiting: [] });
