import type { NewWaitlistEntry, WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

const cache = createScopedFileCache<readonly WaitlistEntry[]>({
  name: 'waitlist',
  scopeKey: 'outletId',
  field: 'waitlist',
  clearsUnseen: true,
});

export const loadCachedWaitlist = cache.load;
export const peekCachedWaitlist = cache.peek;
export const subscribeWaitlist = cache.subscribe;

/** Who waits for a table, in the order in which they came. */
export const refreshWaitlistCache = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const path = `/v1/waitlist?outlet_id=${encodeURIComponent(outletId)}`;
    return (await apiFetch<{ waitlist: WaitlistEntry[] }>(path)).waitlist;
  });

const pathOf = (id: string) => `/v1/waitlist/${encodeURIComponent(id)}`;

export const createWaitlistEntry = (body: NewWaitlistEntry) =>
  apiSend<WaitlistEntry>('POST', '/v1/waitlist', body);

export const setWaitlistStatus = (id: string, status: WaitlistEntry['status'], seatedTableId?: string) =>
  apiSend<WaitlistEntry>('PATCH', `${pathOf(id)}/status`, {
    status,
    ...(seatedTableId && { seated_table_id: seatedTableId }),
  });

export const cancelWaitlistEntry = (id: string) => apiSend<void>('DELETE', pathOf(id), {});
