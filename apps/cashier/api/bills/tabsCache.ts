import type { ActiveOrderList } from '@meradin/wire/bills/orders';
import { allOf } from '../../platform/allOf';
import { createChannel } from '../../platform/createChannel';
import { createCoalescer } from '../async';
import { onCacheWipe } from '../cache/cacheWipe';
import { createScopedFileCache } from '../cache/fileCache';
import { ApiError } from '../http/apiError';
import { apiFetch } from '../http/client';
import { errorStatus, isNotFromApi } from '../http/errors';
import { subscribeAcked, wasAcked } from '../outbox/ids/memos';
import { rememberServerId, resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import type { BillName } from '../outbox/queue/kind';
import { getLists, subscribe as subscribeLists } from '../outbox/queue/lists';
import { byQueueOrder } from '../outbox/queue/queueOrder';
import type { OrderStreamEvent } from '../stream/orderStreamEvent';
import { raceWithTimeout } from '../write/acknowledgement';
import { isLocalOrderId } from '../write/clientEventId';
import type { BillWrite } from './openBills';
import { takeOff } from './tabsSplit';
import { type ActiveTab, changesBills, tabsWithWrites } from './tabsView';

/** So long a guest waits to hear what another till may have done to the bill. */
const PATIENCE_MS = 2_000;

/** The server's own lists. What this till has done since lies on top whenever they are read. */
const cache = createScopedFileCache<ActiveTab[]>({
  name: 'open-bills',
  field: 'tabs',
  scopeKey: 'outletId',
  clearsUnseen: true,
});

/** Writes that the server has taken, until a list that was asked for afterwards shows them. */
let taken: readonly (BillWrite & { number: number; isOnTop?: boolean })[] = [];
let count = 0;
const news = createChannel('open bills');

function keepTaken(write: BillWrite) {
  count += 1;
  taken = [...taken, { ...write, number: count }];
}

/** The server has answered to a write that never was in the queue. */
export function noteTaken(write: BillWrite): void {
  keepTaken(write);
  news.emit();
}

/**
 * Shows a write from the tap on. When `request` ends, `noteTaken` or the queue must tell what became of it. `isOnTop`
 * where it is about bills that wait in the queue themselves.
 */
export async function showWhile<T>(
  entry: BillWrite['entry'],
  request: Promise<T>,
  { isOnTop = false } = {},
): Promise<T> {
  const write = { entry, number: Number.POSITIVE_INFINITY, isOnTop };
  taken = [...taken, write];
  news.emit();
  try {
    return await request;
  } finally {
    taken = taken.filter((other) => other !== write);
    news.emit();
  }
}

subscribeAcked((clientEventId) => {
  // It leaves the queue a little later, and until then the bills show it from there.
  const entry = getLists().queue.find((queued) => queued.clientEventId === clientEventId);
  if (entry && changesBills(entry)) keepTaken({ entry });
});
onCacheWipe(() => {
  taken = [];
});

/** Rejects when the server can't be asked; what is known stays. */
export async function fetchActiveTabs(outletId: string, signal?: AbortSignal): Promise<readonly ActiveTab[]> {
  let failure: unknown;
  await cache.refresh(outletId, async () => {
    const before = count;
    try {
      const path = `/v1/orders/active?outlet_id=${encodeURIComponent(outletId)}`;
      // Somebody has just changed a bill: the answer of a moment ago would hide it again.
      const { orders } = await apiFetch<ActiveOrderList>(path, { signal, revalidateBootReuse: true });
      taken = taken.filter(({ number }) => number > before);
      return orders;
    } catch (error) {
      failure = error;
      throw error;
    }
  });
  if (failure) throw failure;
  return getCachedActiveTabs(outletId) ?? [];
}

export const loadActiveTabs = cache.load;

/** Never fails. */
export const refreshActiveTabs = (outletId: string): Promise<void> =>
  fetchActiveTabs(outletId).then(
    () => undefined,
    () => undefined,
  );

const soon = new Map<string, ReturnType<typeof createCoalescer>>();

/** For news that come in bursts. */
export function refreshActiveTabsSoon(outletId: string): void {
  let coalescer = soon.get(outletId);
  if (!coalescer) {
    coalescer = createCoalescer(() => void refreshActiveTabs(outletId), 500);
    soon.set(outletId, coalescer);
  }
  coalescer.trigger();
}

/** Something has changed at another till. Most of it are sales, and no open bill is another after them. */
export function refreshActiveTabsAfter(outletId: string, { is_paid }: OrderStreamEvent): void {
  if (!is_paid) refreshActiveTabsSoon(outletId);
}

/** Null when the server says that it is closed or gone. */
export async function fetchActiveTab(orderId: string, signal?: AbortSignal): Promise<ActiveTab | null> {
  const bill = await readBill(orderId, signal);
  return bill && 'id' in bill ? bill : null;
}

/** As it is now; without an answer in time, as this till knows it. */
export async function latestActiveTab(orderId: string): Promise<ActiveTab | null> {
  const read = await raceWithTimeout(fetchActiveTab(orderId), PATIENCE_MS).catch(() => null);
  return read?.kind === 'settled' ? read.result : findActiveTab(orderId);
}

/** How a bill has ended. */
export type BillEnd = 'paid' | 'cancelled';

/**
 * The bill that guests have now, who may have joined others since: then it is that of all of them. Where there is none,
 * how it has ended, and null if nobody can tell.
 */
export async function whatBecameOf(orderId: string): Promise<ActiveTab | BillEnd | null> {
  const bill = await readBill(orderId);
  if (!bill || 'id' in bill) return bill;
  return bill.mergedInto ? whatBecameOf(bill.mergedInto) : (bill.end ?? null);
}

/** Null when they have none any more, however it has ended. */
export async function fetchBillOfGuests(orderId: string): Promise<ActiveTab | null> {
  const bill = await whatBecameOf(orderId);
  return typeof bill === 'string' ? null : bill;
}

const ENDS: Record<string, BillEnd | undefined> = { closed: 'paid', voided: 'cancelled' };
/** By what the server says of a bill that isn't open. */
export const billEndIn = (error: unknown): BillEnd | undefined =>
  ENDS[String(error instanceof ApiError && error.body?.details?.status)];

interface NotOpen {
  mergedInto: string | undefined;
  end: BillEnd | undefined;
}

async function readBill(orderId: string, signal?: AbortSignal): Promise<ActiveTab | NotOpen | null> {
  const id = resolveOrderId(orderId);
  if (isLocalOrderId(id)) return findActiveTab(id);
  const before = count;
  try {
    const path = `/v1/orders/${encodeURIComponent(id)}`;
    const tab = await apiFetch<ActiveTab>(path, { signal, revalidateBootReuse: true });
    const writes = writesSince(before);
    const others = cache.peek(tab.outlet_id)?.filter((other) => isJoining(writes, id, other.id)) ?? [];
    return tabsWithWrites([tab, ...others], writes, tab.outlet_id).find((each) => each.id === id) ?? null;
  } catch (error) {
    if (errorStatus(error) !== 404 || isNotFromApi(error)) throw error;
    const mergedInto = error instanceof ApiError && error.body?.details?.merged_into;
    return {
      mergedInto: typeof mergedInto === 'string' ? mergedInto : undefined,
      end: billEndIn(error),
    };
  }
}

/** Whose lines this till shows on another bill already. */
const isJoining = (writes: readonly BillWrite[], target: string, source: string): boolean =>
  writes.some(
    ({ entry }) =>
      entry.kind === 'orderAbsorb' &&
      resolveOrderId(entry.targetOrderId) === target &&
      resolveOrderId(entry.sourceOrderId) === source,
  );

/** What a list may lack that was asked for when `number` writes were taken. */
function writesSince(number: number): BillWrite[] {
  const { queue, quarantine } = getLists();
  const waiting = (list: readonly OutboxEntry[]) =>
    [...list].sort(byQueueOrder).map((entry): BillWrite => ({ entry }));
  const since = taken.filter((write) => write.number > number);
  return [
    ...since.filter(({ isOnTop }) => !isOnTop),
    ...waiting(quarantine.filter(isOfRefusedBill)),
    ...waiting(queue.filter((entry) => changesBills(entry) && !wasAcked(entry.clientEventId))),
    ...since.filter(({ isOnTop }) => isOnTop),
  ];
}

/** Guests sit at it, whatever the server thinks: it stays until a person has decided. */
const isOfRefusedBill = (entry: OutboxEntry): boolean =>
  entry.kind === 'openTab' ||
  (entry.kind === 'addLines' && isLocalOrderId(resolveOrderId(entry.localOrderId))) ||
  (entry.kind === 'cancelSentLine' && isLocalOrderId(resolveOrderId(entry.orderId)));

let writes: { lists: unknown; taken: unknown; value: readonly BillWrite[] } | null = null;

/** Worked out anew only when a bill has changed: thousands of sales may pass through the queue. */
export function writesNow(): readonly BillWrite[] {
  const lists = getLists();
  if (writes?.lists === lists && writes.taken === taken) return writes.value;
  const value = writesSince(0);
  const last = writes?.value;
  const isSame = last?.length === value.length && value.every(({ entry }, at) => entry === last[at]?.entry);
  writes = { lists, taken, value: isSame ? last : value };
  return writes.value;
}

interface Shown {
  listed: readonly ActiveTab[] | undefined;
  writes: readonly BillWrite[];
  tabs: readonly ActiveTab[] | null;
}
const shown = new Map<string, Shown>();

/** The same list until something about it changes. Null when nothing is known of the outlet. */
export function getCachedActiveTabs(outletId: string): readonly ActiveTab[] | null {
  const listed = cache.peek(outletId);
  const present = writesNow();
  const last = shown.get(outletId);
  if (last && last.listed === listed && last.writes === present) return last.tabs;
  if (listed) recogniseOpened(listed, present);
  const tabs = tabsWithWrites(listed ?? [], present, outletId);
  const next = { listed, writes: present, tabs: listed || tabs.length > 0 ? tabs : null };
  shown.set(outletId, next);
  return next.tabs;
}

/** The server may list a bill before its answer to the one who opened it gets through. */
function recogniseOpened(listed: readonly ActiveTab[], present: readonly BillWrite[]): void {
  for (const { entry } of present) {
    if (entry.kind !== 'openTab') continue;
    const bill = listed.find((tab) => tab.client_event_id === entry.clientEventId);
    if (bill) rememberServerId(entry.localOrderId, bill.id);
  }
}

function knownOutlets(present: readonly BillWrite[]): ReadonlySet<string> {
  const opened = present.flatMap(({ entry }) => (entry.kind === 'openTab' ? entry.body.outlet_id : []));
  return new Set([...shown.keys(), ...opened]);
}

/** In the lists of the outlets that this run knows bills of. */
export function findActiveTab(orderId: string): ActiveTab | null {
  for (const outletId of knownOutlets(writesNow())) {
    const tabs = getCachedActiveTabs(outletId);
    const id = resolveOrderId(orderId);
    // A bill that has just left the queue still goes by its local id, until the server lists it.
    const tab = tabs?.find((each) => resolveOrderId(each.id) === id);
    if (tab) return tab;
  }
  return null;
}

/** The only bill that a write can change; undefined where it may reach others. */
const onlyBillOf = ({ entry }: BillWrite): string | undefined =>
  entry.kind === 'openTab' || entry.kind === 'addLines' || (entry.kind === 'closeAndPay' && !entry.body.split)
    ? resolveOrderId(entry.localOrderId)
    : undefined;

/**
 * Reads a bill as it stood before a payment; of a guest who pays apart, with what they take. Null once nothing is known of
 * it. Hundreds of paid bills may wait: for all of them the writes are sorted once.
 */
export function billsBefore(): (payment: EntryOf<'closeAndPay'>) => ActiveTab | null {
  const present = writesNow();
  const placesOf = new Map<string | undefined, number[]>();
  present.forEach((write, at) => {
    const bill = onlyBillOf(write);
    const places = placesOf.get(bill);
    if (places) places.push(at);
    else placesOf.set(bill, [at]);
  });
  return (payment) => {
    const { split } = payment.body;
    const id = resolveOrderId(split?.parent_id ?? payment.localOrderId);
    const isBefore = (at: number) => byQueueOrder(present[at]!.entry, payment) < 0;
    const ofMore = (placesOf.get(undefined) ?? []).filter(isBefore);
    const ids = new Set([id]);
    for (const at of ofMore.toReversed()) {
      const { entry } = present[at]!;
      if (entry.kind === 'orderAbsorb' && ids.has(resolveOrderId(entry.targetOrderId)))
        ids.add(resolveOrderId(entry.sourceOrderId));
    }
    const own = [...ids].flatMap((each) => placesOf.get(each) ?? []).filter(isBefore);
    const steps = [...ofMore, ...own].sort((one, other) => one - other).map((at) => present[at]!);
    for (const outletId of knownOutlets(steps)) {
      const listed = cache.peek(outletId)?.filter((tab) => ids.has(tab.id)) ?? [];
      const tab = tabsWithWrites(listed, steps, outletId).find((each) => resolveOrderId(each.id) === id);
      if (!tab) continue;
      return split ? { ...tab, lines: takeOff(tab, split.lines, split.client_event_id).taken } : tab;
    }
    return null;
  };
}

/** What people call it: by the server's list, so that a bill which was just paid or moved here still has its name. */
export function billNameOf(orderId: string): BillName | undefined {
  const id = resolveOrderId(orderId);
  const listed = [...shown.keys()].flatMap((outletId) => cache.peek(outletId) ?? []);
  const tab = listed.find((each) => each.id === id) ?? findActiveTab(id);
  if (!tab) return undefined;
  return { number: tab.order_number, tableCode: tab.table_code, tableId: tab.table_id ?? undefined };
}

export const getCachedActiveTabForTable = (outletId: string, tableId: string): ActiveTab | null =>
  getCachedActiveTabs(outletId)?.find((tab) => tab.table_id === tableId) ?? null;

export function subscribeActiveTabs(listener: () => void): () => void {
  const ends = [cache.subscribe(listener), news.subscribe(listener), subscribeLists(listener)];
  return allOf(ends);
}
