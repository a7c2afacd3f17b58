import type { Outlet, OutletChange, OutletList } from '@meradin/wire/outlet/outlets';
import { createFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

const cache = createFileCache<Outlet[]>({ name: 'outlets', field: 'outlets' });

export async function fetchOutlets(signal?: AbortSignal): Promise<Outlet[]> {
  return (await apiFetch<OutletList>('/v1/outlets', { signal })).outlets;
}

export const peekCachedOutlets = cache.peek;
export const loadCachedOutlets = cache.load;
export const saveCachedOutlets = cache.save;
export const clearOutletsCache = cache.clear;
export const subscribeOutletsCache = cache.subscribe;
export const refreshOutletsCache = () => cache.refresh(fetchOutlets);

/** Rejects when the server refuses; this till goes by the change as soon as it is taken. */
export async function patchOutlet(outletId: string, change: OutletChange): Promise<void> {
  const saved = await apiSend<Outlet>('PATCH', `/v1/outlets/${encodeURIComponent(outletId)}`, change);
  const known = cache.peek();
  if (known) await cache.save(known.map((outlet) => (outlet.id === outletId ? saved : outlet)));
}

const WESTERN_INDONESIA_MIN = 420;

/** How far the outlet's clocks are ahead of UTC. */
export const outletUtcOffsetMin = (outletId: string): number =>
  peekCachedOutlets()?.find(({ id }) => id === outletId)?.utc_offset_min ?? WESTERN_INDONESIA_MIN;
