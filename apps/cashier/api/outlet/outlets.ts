import { openDayAt, openDayStart, openDaysOf } from '@meradin/domain/schedule/openDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet, OutletChange, OutletList } from '@meradin/wire/outlet/outlets';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';
import { changeOutlet, outletChanges, withChanges } from './outletChanges';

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

/** As this device last heard of it. */
export const getOutlet = (outletId: string | null | undefined): Outlet | undefined =>
  cache.peek()?.find(({ id }) => id === outletId);

/** Rejects when the server refuses; this till goes by the change as soon as it is taken. */
export async function patchOutlet(outletId: string, change: OutletChange): Promise<void> {
  await changeOutlet(outletId, { change, was: listsBefore(outletId, change) }, keepAnswer);
}

/** The lists that are changed, as this till shows them. */
function listsBefore(outletId: string, change: OutletChange): OutletChange['was'] {
  const outlet = getOutlet(outletId);
  const shown = Object.entries(outlet ? withChanges(outlet, outletChanges.get()[outletId]) : {});
  const lists = shown.flatMap(([field, value]) =>
    field in change && Array.isArray(value) ? [[field, value]] : [],
  );
  return lists.length > 0 ? Object.fromEntries(lists) : undefined;
}

/** Switches a feature of the outlet on or off, for all its devices. */
export const putOutletModule = (
  outletId: string,
  module: OutletModuleKey,
  enabled: boolean,
): Promise<Outlet> => changeOutlet(outletId, { module, enabled }, keepAnswer);

const keepAnswer = (saved: Outlet): Promise<void> =>
  cache.edit((known) => known?.map((outlet) => (outlet.id === saved.id ? saved : outlet)));

/** The outlet's day of a moment: at a quarter past midnight it is still the evening before. */
export const outletDayAt = (outletId: string, ms: number): string =>
  openDayAt(openDaysOf(getOutlet(outletId)), ms);

/** When the day of a moment began there. */
export function outletDayBegan(outletId: string | undefined, ms: number): number {
  const days = openDaysOf(getOutlet(outletId));
  return openDayStart(days, openDayAt(days, ms));
}

/** How far the outlet's clocks are ahead of UTC. */
export const outletUtcOffsetMin = (outletId: string): number => utcOffsetOf(getOutlet(outletId));
