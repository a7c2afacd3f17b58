import type { NewWaitlistEntry, WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { gotNoAnswer } from '../http/errors';
import { drain } from '../outbox/drain';
import type { EntryOf } from '../outbox/queue/entry';
import { enqueue } from '../outbox/queue/queue';
import { newWrite, writtenAt } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';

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

/** Shows at once what the server has answered. */
async function known<T>(outletId: string, answer: Promise<T>): Promise<T> {
  const result = await answer;
  await refreshWaitlistCache(outletId);
  return result;
}

export const createWaitlistEntry = (body: NewWaitlistEntry) =>
  known(body.outlet_id, apiSend<WaitlistEntry>('POST', '/v1/waitlist', body));

export const setWaitlistStatus = async (id: string, status: Exclude<WaitlistEntry['status'], 'seated'>) => {
  const path = `/v1/waitlist/${encodeURIComponent(id)}/status`;
  const entry = await apiSend<WaitlistEntry>('PATCH', path, { status });
  return known(entry.outlet_id, Promise.resolve(entry));
};

/**
 * They sit at a table, or leave one for another; without a connection the server learns it later. Answers whether it knows
 * already.
 */
export async function seatWaitlistGuests(
  guests: WaitlistEntry,
  tableId: string,
  fromTableId?: string,
): Promise<boolean> {
  const entry: EntryOf<'waitlistSeat'> = {
    kind: 'waitlistSeat',
    ...newWrite(),
    waitlistId: guests.id,
    tableId,
    fromTableId,
  };
  try {
    await known(guests.outlet_id, sendWrite(entry));
    return true;
  } catch (error) {
    if (!gotNoAnswer(error)) throw error;
  }
  await enqueue(entry);
  await change(guests, { status: 'seated', seated_table_id: tableId, seated_at: writtenAt() });
  void drain().catch(() => {});
  return false;
}

/** What this till knows before the server has heard it. */
const change = ({ id, outlet_id }: WaitlistEntry, part: Partial<WaitlistEntry>) =>
  cache.edit(outlet_id, (known) => known?.map((entry) => (entry.id === id ? { ...entry, ...part } : entry)));

/** Notes that the guests were called; without a connection the server learns it later. */
export async function callWaitlistGuests(entry: WaitlistEntry): Promise<void> {
  const calledAt = writtenAt();
  await enqueue({ kind: 'waitlistCall', ...newWrite(), waitlistId: entry.id, calledAt });
  await change(entry, { called_at: calledAt });
  void drain().catch(() => {});
}
