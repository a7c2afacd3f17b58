import type { PaymentMethodConfig, PaymentMethodList } from '@meradin/wire/paymentMethods';
import { createScopedFileCache } from './cache/fileCache';
import { apiFetch } from './http/client';

const cache = createScopedFileCache<PaymentMethodConfig[]>({
  name: 'payment-methods',
  field: 'methods',
  scopeKey: 'outletId',
});

export async function fetchPaymentMethods(
  outletId: string,
  signal?: AbortSignal,
): Promise<PaymentMethodConfig[]> {
  const path = `/v1/outlets/${encodeURIComponent(outletId)}/payment-methods`;
  return (await apiFetch<PaymentMethodList>(path, { signal })).methods;
}

export const getCachedPaymentMethodsSync = cache.peek;
export const loadCachedPaymentMethods = cache.load;
export const saveCachedPaymentMethods = cache.save;
export const clearPaymentMethodsCache = cache.clear;
export const refreshPaymentMethodsCache = (outletId: string) =>
  cache.refresh(outletId, () => fetchPaymentMethods(outletId));
