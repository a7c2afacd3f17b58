import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { type PadUnit, padBaseQuantity, priceInUnit } from '@meradin/domain/stock/stockUnits';
import { clockNow } from '../api/http/serverClock';
import { STOCK_DRAFT_PREFIX } from '../api/storage/keys';
import { newClientEventId } from '../api/write/clientEventId';
import { writtenAt } from '../api/write/newWrite';
import { createStore, useStore } from '../platform/createStore';
import { getStaffSession } from '../session/staffSession';
import { type BothTyped, type FoundBoth, foundBoth } from './dualUnit/bothTyped';
import { createKeptStore } from './keptStore';
import { lastPriceIn } from './receivedLine';

/** Says how many there are, how many came, or how many had to be thrown away. */
export type StockIntent = 'count' | 'in' | 'waste';
export const INTENTS: readonly StockIntent[] = ['count', 'in', 'waste'];

export const WASTE_REASONS = ['basi', 'tumpah', 'rusak', 'kedaluwarsa'] as const;
export type WasteReason = (typeof WASTE_REASONS)[number];
export const isWasteReason = (reason: string): reason is WasteReason =>
  (WASTE_REASONS as readonly string[]).includes(reason);

/** What somebody has typed for one size. */
export interface StockEntry {
  variantId: string;
  name: string;
  intent: StockIntent;
  text: string;
  unit: PadUnit;
  /** Of what is weighed and counted in pieces, too; then `text` is the weight. */
  both?: BothTyped | undefined;
  /** In which the stock is kept; missing for pieces. */
  baseUnit: string | undefined;
  /** Of one in that unit, as it stands on the invoice. */
  price: string;
  /** What one cost the last time: what comes in costs as much, unless a price is typed. */
  lastMicros?: number | undefined;
  reason?: WasteReason;
  /** Of what is thrown away. */
  note?: string;
  /** When it was typed, by the server's clock, by whom, and how many there were by the books. */
  at?: number | undefined;
  by?: string | undefined;
  booked?: number | undefined;
  /** More than a quantity has to be known of what comes in, so that is entered where deliveries are. */
  comesApart: boolean;
  /** Its pad was closed, not left for the next one. */
  isClosed?: true | undefined;
  /** Kept until the server answers, so that it can be sent again. */
  eventId: string;
  /** It was sent and nobody knows whether it arrived: another figure now could book it twice. */
  isUnsure?: true;
  /** It is on its way. Should the program end now, nobody will know whether it arrived. */
  isSent?: true | undefined;
}

export type StockDraft = ReadonlyMap<string, StockEntry>;

/** Above the view: ten typed lines survive a look at the till. A count stays as old as it is. */
export const stockDraft = createKeptStore<StockDraft>(STOCK_DRAFT_PREFIX, new Map(), {
  write: (draft) => (draft.size > 0 ? [...draft.values()] : null),
  read: (entries: StockEntry[]) =>
    new Map(
      entries.map(({ isSent, ...entry }) => [
        entry.variantId,
        { ...entry, ...(isSent && { isUnsure: true }) },
      ]),
    ),
});

/** Nobody saves what somebody else is typing. What was sent is sent again by whoever is there. */
const isOwn = ({ by, isUnsure, isSent }: StockEntry): boolean =>
  by === undefined || by === getStaffSession()?.staffId || isUnsure === true || isSent === true;

function ownEntry(draft: StockDraft, variantId: string): StockEntry | undefined {
  const entry = draft.get(variantId);
  return entry && isOwn(entry) ? entry : undefined;
}

/** What the next item starts with: who receives goods goes on receiving, until their day ends. */
const latestIntent = createStore<StockIntent>('count', 'guest');

/** Whoever comes back to the shelves later may count: that would make a loss of all that is there. */
export const endWaste = (): void => latestIntent.set((latest) => (latest === 'waste' ? 'count' : latest));

export function changeEntry(
  about: Pick<
    StockEntry,
    'variantId' | 'name' | 'intent' | 'unit' | 'both' | 'baseUnit' | 'comesApart' | 'lastMicros' | 'booked'
  >,
  change: Partial<Pick<StockEntry, 'intent' | 'text' | 'both' | 'unit' | 'price' | 'reason' | 'note'>>,
): void {
  if (change.intent) latestIntent.set(change.intent);
  stockDraft.set((draft) => {
    const before = ownEntry(draft, about.variantId);
    // Another figure for what is on its way could be lost with the answer, or booked beside it.
    if (before?.isUnsure || before?.isSent) return draft;
    const entry = before ?? { text: '', price: '', ...about };
    return new Map(draft).set(about.variantId, {
      ...entry,
      ...(change.unit && { price: priceInUnit(entry.price, entry.unit, change.unit) }),
      ...change,
      booked: about.booked,
      at: Date.parse(writtenAt()),
      by: getStaffSession()?.staffId,
      isClosed: undefined,
      eventId: newClientEventId(),
    });
  });
}

/** Something can only come to what is known, and goods with batches come with their codes. */
export const useStartIntent = (size: { neverCounted: boolean; comesApart: boolean }): StockIntent =>
  useStore(latestIntent, (latest) =>
    size.neverCounted || (size.comesApart && latest === 'in') ? 'count' : latest,
  );

export const dropEntry = (variantId: string): void =>
  stockDraft.set((draft) => {
    if (!draft.has(variantId)) return draft;
    const left = new Map(draft);
    left.delete(variantId);
    return left;
  });

/** Whoever chose “Terbuang” and typed nothing has said nothing: the next time, it would make a loss of what comes. */
export function dropUntyped(variantId: string): void {
  const entry = stockDraft.get().get(variantId);
  if (entry && !entry.text && !entry.price && !entry.note && !entry.both?.pieces) dropEntry(variantId);
}

const mark = (variantId: string, how: Pick<StockEntry, 'isUnsure' | 'isSent' | 'isClosed'>): void =>
  stockDraft.set((draft) => {
    const entry = draft.get(variantId);
    return entry ? new Map(draft).set(variantId, { ...entry, ...how }) : draft;
  });
export const markClosed = (variantId: string): void => mark(variantId, { isClosed: true });
export const markSent = (variantId: string): void => mark(variantId, { isSent: true });
/** `isUnsure`: no answer came. */
export const markAnswered = (variantId: string, isUnsure: boolean): void =>
  mark(variantId, { isSent: undefined, ...(isUnsure && { isUnsure: true }) });

export const useEntry = (variantId: string): StockEntry | undefined =>
  useStore(stockDraft, (draft) => ownEntry(draft, variantId));

/** How many were counted or thrown away, where that isn't only weighed. */
export function foundInEntry({ text, unit, both, intent }: StockEntry): FoundBoth | null {
  const found = both && foundBoth({ text, unit, both }, intent === 'waste');
  return found && found !== 'weigh' ? found : null;
}

/** The typed quantity in the unit that the stock is kept in; null while there is nothing to save. */
export function entryQuantity(entry: StockEntry): number | null {
  const { text, unit, intent } = entry;
  const quantity = entry.both ? (foundInEntry(entry)?.quantity ?? null) : padBaseQuantity(text, unit);
  return quantity === null || (intent !== 'count' && quantity <= 0) ? null : quantity;
}

export const readyEntries = (draft: StockDraft): StockEntry[] =>
  [...draft.values()].filter((entry) => isOwn(entry) && entryQuantity(entry) !== null);

const BREAK_MS = 10 * 60_000;
/** What somebody typed before they did something else, or closed before they went on: perhaps they don't mean it. */
export function leftBehind(entries: readonly StockEntry[], now = clockNow()): StockEntry[] {
  let since = now;
  const latestFirst = entries.filter(({ isUnsure }) => !isUnsure).sort((a, b) => (b.at ?? 0) - (a.at ?? 0));
  const wentOn = latestFirst[0]?.isClosed !== true;
  return latestFirst.filter(({ at = 0, isClosed }) => {
    const isOld = since - at > BREAK_MS;
    if (!isOld) since = at;
    return isOld || (wentOn && isClosed);
  });
}

/** How many there will be. What has moved since a count is no part of it. */
export function quantityAfter(entry: StockEntry, present: number): number | null {
  const quantity = entryQuantity(entry);
  if (quantity === null) return null;
  if (entry.intent === 'count') return roundQuantity(quantity + present - (entry.booked ?? present));
  return roundQuantity(entry.intent === 'in' ? present + quantity : present - quantity);
}

/** Of one in its unit. */
export const priceOf = ({ price, lastMicros, unit }: StockEntry): string =>
  price || lastPriceIn(lastMicros, unit);
