import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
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

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}`;

/** Rejects when the server refuses; this till goes by the change as soon as it is taken. */
export async function patchOutlet(outletId: string, change: OutletChange): Promise<void> {
  await keepAnswer(outletId, () => apiSend<Outlet>('PATCH', pathOf(outletId), change));
}

/** Switches a feature of the outlet on or off, for all its devices. */
export const putOutletModule = (
  outletId: string,
  module: OutletModuleKey,
  enabled: boolean,
): Promise<Outlet> =>
  keepAnswer(outletId, () => apiSend<Outlet>('PUT', `${pathOf(outletId)}/modules/${module}`, { enabled }));

let changes = 0;
const latest = new Map<string, number>();

/** Each answer holds the whole outlet: one that comes late must not undo the change after it. */
async function keepAnswer(outletId: string, send: () => Promise<Outlet>): Promise<Outlet> {
  changes += 1;
  const number = changes;
  const saved = await send();
  const known = cache.peek();
  if (known && number > (latest.get(outletId) ?? 0)) {
    latest.set(outletId, number);
    await cache.save(known.map((outlet) => (outlet.id === outletId ? saved : outlet)));
  }
  return saved;
}

const WESTERN_INDONESIA_MIN = 420;

/** How far the outlet's clocks are ahead of UTC. */
export const outletUtcOffsetMin = (outletId: string): number =>
  peekCachedOutlets()?.find(({ id }) => id === outletId)?.utc_offset_min ?? WESTERN_INDONESIA_MIN;
