import { useSyncExternalStore } from 'react';
import { createChannel } from '../../../platform/createChannel';
import { getStringSync, setStringSync } from '../../storage/fastStorage';
import { LAST_SENT_KEY } from '../../storage/keys';

/** What the server calls a sale. */
export interface BookedOrder {
  orderId: string;
  orderNumber: string;
  /** The bill had grown meanwhile, and the rest is still to be paid. */
  isPart?: boolean;
}

const ACKED_KEPT = 500;
const acked = new Map<string, BookedOrder | undefined>();
const ackedNews = createChannel<string>('outbox memos');

/** The server has this write: a list of queued sales drops its row at once. */
export function noteAcked(clientEventId: string, booked?: BookedOrder) {
  acked.set(clientEventId, booked);
  if (acked.size > ACKED_KEPT) acked.delete(acked.keys().next().value!);
  ackedNews.emit(clientEventId);
}

export const wasAcked = (clientEventId: string) => acked.has(clientEventId);
/** Missing for what is no payment, and where the server has only said that it knows it. */
export const bookedAs = (clientEventId: string) => acked.get(clientEventId);
export const subscribeAcked = ackedNews.subscribe;

const TENANTS_KEPT = 8;
const HOUR_MS = 3_600_000;
const lastSentNews = createChannel('outbox memos');
export const subscribeLastSent = lastSentNews.subscribe;

/** When the server last took a write of this business. Each call writes to the store: once for each pass is enough. */
export function recordLastSent(tenantId: string | null | undefined, at = Date.now()) {
  if (!tenantId || !Number.isFinite(at)) return;
  const times = lastSentTimes();
  const stored = times.get(tenantId);
  // A time far behind the stored one means that the clock was set right; a little behind, that this news is old.
  if (stored !== undefined && stored >= at && stored - at <= HOUR_MS) return;
  times.set(tenantId, at);
  const latest = [...times].sort(([, a], [, b]) => b - a).slice(0, TENANTS_KEPT);
  try {
    setStringSync(LAST_SENT_KEY, JSON.stringify(Object.fromEntries(latest)));
  } catch {
    return;
  }
  lastSentNews.emit();
}

export const lastSentAt = (tenantId: string | null | undefined): number | null =>
  (tenantId && lastSentTimes().get(tenantId)) || null;

export const useLastSentAt = (tenantId: string | null | undefined) => {
  return useSyncExternalStore(subscribeLastSent, () => lastSentAt(tenantId));
};

function lastSentTimes(): Map<string, number> {
  try {
    const stored: unknown = JSON.parse(getStringSync(LAST_SENT_KEY) ?? '{}');
    return new Map(Object.entries(stored ?? {}).filter(([, at]) => Number.isFinite(at)));
  } catch {
    return new Map();
  }
}

export const ORDER_TABLES_CAP = 512;
const orderTables = new Map<string, string>();

/** Where a bill was last moved to, until the server's bills show it. */
export function noteOrderTable(orderId: string, tableId: string) {
  if (!orderId || !tableId) return;
  orderTables.delete(orderId);
  orderTables.set(orderId, tableId);
  if (orderTables.size > ORDER_TABLES_CAP) orderTables.delete(orderTables.keys().next().value!);
}

export const orderTableOf = (orderId: string) => orderTables.get(orderId) ?? '';
export const forgetOrderTable = (orderId: string) => {
  orderTables.delete(orderId);
};
export const clearOrderTables = () => orderTables.clear();
