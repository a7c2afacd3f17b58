/*
 * Fetches the active cash drawer of an outlet and keeps the last known one per outlet in a file
 * cache. `getActiveCashDrawer` asks the server and leaves the cache alone;
 * `refreshActiveCashDrawerCache` hands that same request to the cache.
 */
import type { ActiveDrawer, CashDrawer } from '@meradin/wire/shift/cashDrawers';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

/** `undefined`: nothing is known of the outlet's drawer. Null: it is known to be closed. */
const cache = createScopedFileCache<CashDrawer | null>({
  name: 'cashdrawer-active',
  field: 'drawer',
  scopeKey: 'outletId',
  // `typeof null` is `object` too, so a drawer known to be closed passes.
  isPayload: (value): value is CashDrawer | null => typeof value === 'object',
});

export async function getActiveCashDrawer(outletId: string): Promise<CashDrawer | null> {
  const path = `/v1/cash-drawers/active?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<ActiveDrawer>(path)).cash_drawer;
}

export const getCachedActiveCashDrawer = cache.peek;
export const loadCachedActiveCashDrawer = cache.load;
export const saveCachedActiveCashDrawer = cache.save;
export const clearActiveCashDrawerCache = cache.clear;
export const refreshActiveCashDrawerCache = (outletId: string) =>
  cache.refresh(outletId, () => getActiveCashDrawer(outletId));
