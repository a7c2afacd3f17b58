/*
 * Fetches the custom payment methods of an outlet and keeps them in a file cache with one entry
 * for each outlet.
 */
import type { CustomPaymentMethod, CustomPaymentMethodList } from '@meradin/wire/paymentMethods';
import { createScopedFileCache } from './cache/fileCache';
import { apiFetch } from './http/client';

const cache = createScopedFileCache<CustomPaymentMethod[]>({
  name: 'custom-payment-methods',
  field: 'methods',
  scopeKey: 'outletId',
  clearsUnseen: true,
});

export async function fetchCustomPaymentMethods(outletId: string): Promise<CustomPaymentMethod[]> {
  const path = `/v1/outlets/${encodeURIComponent(outletId)}/custom-payment-methods`;
  // An answer without `methods` counts as an empty list, so callers always get an array.
  return (await apiFetch<Partial<CustomPaymentMethodList>>(path)).methods ?? [];
}

export const getCachedCustomPaymentMethodsSync = cache.peek;
export const loadCachedCustomPaymentMethods = cache.load;
export const saveCachedCustomPaymentMethods = cache.save;
export const clearCustomPaymentMethodsCache = cache.clear;
/** The listener gets the id of the outlet whose methods changed. */
export const subscribeCustomPaymentMethods = cache.subscribe;
/**
 * Hands the cache the fetched list, even an empty one; a rejected fetch gives it none.
 */
export const refreshCustomPaymentMethodsCache = (outletId: string) =>
  cache.refresh(outletId, () => fetchCustomPaymentMethods(outletId));
