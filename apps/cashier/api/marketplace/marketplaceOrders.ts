import type {
  MarketplaceCount,
  MarketplaceInbox,
  PickList,
  ReturnOutcome,
  ReturnTask,
} from '@meradin/wire/marketplace/marketplaceOrders';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

const ORDERS = '/v1/marketplace/orders';
const of = (outletId: string) => `outlet_id=${encodeURIComponent(outletId)}`;
const returnOf = (taskId: string) => `/v1/marketplace/returns/${encodeURIComponent(taskId)}`;
/** Asked for because something may have changed. */
const anew = { revalidateBootReuse: true };

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

const counts = createScopedFileCache<MarketplaceCount>({
  name: 'marketplace-count',
  field: 'value',
  scopeKey: 'outletId',
  isPayload: (value): value is MarketplaceCount => isRecord(value) && typeof value['count'] === 'number',
});

const inboxes = createScopedFileCache<MarketplaceInbox>({
  name: 'marketplace-inbox',
  field: 'value',
  scopeKey: 'outletId',
  isPayload: (value): value is MarketplaceInbox =>
    isRecord(value) && Array.isArray(value['sections']) && Array.isArray(value['shops']),
});

export const peekMarketplaceCount = counts.peek;
export const loadCachedMkCount = counts.load;
export const subscribeMarketplaceCount = counts.subscribe;
/** What the server says now; undefined when there is no answer. */
export async function refreshMkCount(outletId: string): Promise<MarketplaceCount | undefined> {
  let isAnswered = false;
  await counts.refresh(outletId, async () => {
    const count = await apiFetch<MarketplaceCount>(`${ORDERS}/count?${of(outletId)}`, anew);
    isAnswered = true;
    return count;
  });
  // A later question may have had its answer before this one.
  return isAnswered ? counts.peek(outletId) : undefined;
}

export const peekMarketplaceInbox = inboxes.peek;
export const marketplaceInboxSavedAt = inboxes.savedAt;
export const loadCachedMkInbox = inboxes.load;
export const subscribeMarketplaceInbox = inboxes.subscribe;
/** What this till has just changed: an answer that was asked for before doesn't take it back. */
export const saveMarketplaceInbox = inboxes.save;

/** Fails when there is no answer; what is known stays. */
export async function refreshMkInbox(outletId: string): Promise<void> {
  let failure: unknown;
  await inboxes.refresh(outletId, () =>
    apiFetch<MarketplaceInbox>(`${ORDERS}?${of(outletId)}`, anew).catch((error) => {
      failure = error;
      throw error;
    }),
  );
  if (failure) throw failure;
}

/** Without ids: for all orders that wait to be packed. */
export function fetchPickList(outletId: string, orderIds: readonly string[] = []): Promise<PickList> {
  const query = new URLSearchParams({
    outlet_id: outletId,
    ...(orderIds.length > 0 && { order_ids: orderIds.join() }),
  });
  return apiFetch(`/v1/marketplace/picklist?${query}`, anew);
}

export const fetchReturnTask = (taskId: string): Promise<ReturnTask> => apiFetch(returnOf(taskId), anew);

export const recordReturnOutcome = (taskId: string, outcome: ReturnOutcome): Promise<void> =>
  apiSend('POST', `${returnOf(taskId)}/outcome`, outcome);
