/*
 * Reads and changes an outlet's custom payment methods and keeps the list in a file cache for each
 * outlet. Creating, updating and deleting all go through one helper, which sends the change and
 * saves the list from the answer, so no second read is needed.
 */
import type {
  CustomPaymentMethod,
  CustomPaymentMethodChange,
  CustomPaymentMethodList,
  NewCustomPaymentMethod,
} from '@meradin/wire/payment/paymentMethods';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import type { WriteMethod } from '../http/request';

const cache = createScopedFileCache<CustomPaymentMethod[]>({
  name: 'custom-payment-methods',
  field: 'methods',
  scopeKey: 'outletId',
  clearsUnseen: true,
});

/**
 * Without an id, or with an empty one, this is the path of the outlet's whole list.
 */
const pathOf = (outletId: string, id?: string) =>
  `/v1/outlets/${encodeURIComponent(outletId)}/custom-payment-methods${id ? `/${encodeURIComponent(id)}` : ''}`;

export async function fetchCustomPaymentMethods(outletId: string): Promise<CustomPaymentMethod[]> {
  // An answer without methods counts as an empty list, but a failed request rejects.
  return (await apiFetch<Partial<CustomPaymentMethodList>>(pathOf(outletId))).methods ?? [];
}

/** Every change is answered with the whole list. */
async function write(outletId: string, path: string, method: WriteMethod, body?: object): Promise<void> {
  const { methods } = await apiSend<Partial<CustomPaymentMethodList>>(method, path, body);
  // Reached only once the server has taken the change: a refusal rejects above, and the cached
  // list stays as it was.
  await cache.save(outletId, methods ?? []);
}

export const createCustomPaymentMethod = (outletId: string, body: NewCustomPaymentMethod) =>
  write(outletId, pathOf(outletId), 'POST', body);
export const updateCustomPaymentMethod = (outletId: string, id: string, body: CustomPaymentMethodChange) =>
  write(outletId, pathOf(outletId, id), 'PATCH', body);
export const deleteCustomPaymentMethod = (outletId: string, id: string) =>
  write(outletId, pathOf(outletId, id), 'DELETE');

export const getCachedCustomPaymentMethodsSync = cache.peek;
export const loadCachedCustomPaymentMethods = cache.load;
export const saveCachedCustomPaymentMethods = cache.save;
export const clearCustomPaymentMethodsCache = cache.clear;
/** The listener gets the id of the outlet whose methods changed. */
export const subscribeCustomPaymentMethods = cache.subscribe;
export const refreshCustomPaymentMethodsCache = (outletId: string) =>
  cache.refresh(outletId, () => fetchCustomPaymentMethods(outletId));
