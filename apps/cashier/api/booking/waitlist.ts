import type { NewWaitlistEntry, WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { drain } from '../outbox/drain';
import { enqueue } from '../outbox/queue/queue';
import { newWrite, writtenAt } from '../write/newWrite';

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
    const path = `/v1/waitlist?with_seated=true&outlet_id=${encodeURIComponent(outletId)}`;
    // Another till may have written somebody down since this one was started.
    const options = { revalidateBootReuse: true };
    return (await apiFetch<{ waitlist: WaitlistEntry[] }>(path, options)).waitlist;
  });

const pathOf = (id: string) => `/v1/waitlist/${encodeURIComponent(id)}`;

/** Shows at once what the server has answered. */
async function known<T>(outletId: string, answer: Promise<T>): Promise<T> {
  const result = await answer;
  await refreshWaitlistCache(outletId);
  return result;
}

export const createWaitlistEntry = (body: NewWaitlistEntry) =>
  known(body.outlet_id, apiSend<WaitlistEntry>('POST', '/v1/waitlist', body));

export const setWaitlistStatus = async (
  id: string,
  status: WaitlistEntry['status'],
  seatedTableId?: string,
) => {
  const entry = await apiSend<WaitlistEntry>('PATCH', `${pathOf(id)}/status`, {
    status,
    ...(seatedTableId && { seated_table_id: seatedTableId }),
  });
  return known(entry.outlet_id, Promise.resolve(entry));
};

/** Notes that the guests were called; without a connection the server learns it later. */
export async function callWaitlistGuests({ id, outlet_id }: WaitlistEntry): Promise<void> {
  const calledAt = writtenAt();
  await enqueue({ kind: 'waitlistCall', ...newWrite(), waitlistId: id, calledAt });
  const list = cache.peek(outlet_id) ?? [];
  await cache.save(
    outlet_id,
    list.map((entry) => (entry.id === id ? { ...entry, called_at: calledAt } : entry)),
  );
  void drain().catch(() => {});
}
