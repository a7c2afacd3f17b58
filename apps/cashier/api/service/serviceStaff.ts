import type { ServiceStaff, ServiceStaffList } from '@meradin/wire/service/serviceStaff';
import { createScopedFileCache } from '../cache/fileCache';
import { followCopy } from '../cache/followCopy';
import { apiFetch } from '../http/client';
import { onOrderStreamSignal } from '../stream/streamSignals';

export type { ServiceStaff };

const cache = createScopedFileCache<ServiceStaff[]>({
  name: 'service-staff',
  field: 'staff',
  scopeKey: 'outletId',
});

/** Who serves customers at an outlet, with or without a sign-in. */
export const fetchServiceStaff = async (outletId: string): Promise<ServiceStaff[]> => {
  const path = `/v1/service-staff?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<ServiceStaffList>(path, { revalidateBootReuse: true })).staff;
};

export const peekCachedServiceStaff = cache.peek;
export const loadCachedServiceStaff = cache.load;
export const subscribeServiceStaffCache = cache.subscribe;
export const clearServiceStaffCache = cache.clear;
export const refreshServiceStaffCache = (outletId: string) =>
  cache.refresh(outletId, () => fetchServiceStaff(outletId));

/** Shows a change before the server's list has it. */
export const cacheServiceStaff = (person: ServiceStaff): Promise<void> =>
  cache.edit(person.outlet_id, (known = []) =>
    known.some(({ id }) => id === person.id)
      ? known.map((each) => (each.id === person.id ? person : each))
      : [...known, person],
  );

/** Keeps the list as it is on the server for as long as somebody looks at it. */
export const followServiceStaff = followCopy(cache, refreshServiceStaffCache, (read, outletId) => [
  onOrderStreamSignal(
    (of, signal) => of === outletId && (signal.kind === 'antrian_changed' || signal.isBack) && read(),
  ),
]);
