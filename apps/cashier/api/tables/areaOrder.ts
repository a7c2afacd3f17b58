import type { AreaOrder } from '@meradin/wire/tables/floorPlans';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';
import type { EntryOf } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { areaOrderPath } from './writes';

const PATIENCE_MS = 3_000;

const cache = createScopedFileCache<readonly string[]>({
  name: 'area-order',
  field: 'order',
  scopeKey: 'outletId',
  clearsUnseen: true,
});
export const peekAreaOrder = cache.peek;
export const loadCachedAreaOrder = cache.load;
export const subscribeAreaOrders = cache.subscribe;

const waitingFor = (outletId: string) =>
  getLists().queue.findLast(
    (entry): entry is EntryOf<'areaOrder'> => entry.kind === 'areaOrder' && entry.outletId === outletId,
  );

/** One that still waits to be sent is newer than what the server knows. */
export const refreshAreaOrder = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const { order } = await apiFetch<AreaOrder>(areaOrderPath(outletId));
    return waitingFor(outletId)?.order ?? order;
  });

let before: Promise<unknown> = Promise.resolve();

/** Every screen here follows at once. What the server refuses is as it was before. */
export async function saveAreaOrder(outletId: string, order: readonly string[]): Promise<'saved' | 'queued'> {
  const write = newWrite();
  await cache.save(outletId, order);
  const entry: EntryOf<'areaOrder'> = { ...write, kind: 'areaOrder', outletId, order };
  // One after the other: two on their way at once could arrive the other way round.
  const sent = before.then(() => raceOrEnqueue(entry, () => sendWrite(entry), PATIENCE_MS));
  before = sent.catch(() => undefined);
  try {
    return (await sent).kind === 'queued' ? 'queued' : 'saved';
  } catch (error) {
    void refreshAreaOrder(outletId);
    throw error;
  }
}
