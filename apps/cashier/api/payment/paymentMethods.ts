import type {
  PaymentMethodChange,
  PaymentMethodConfig,
  PaymentMethodList,
} from '@meradin/wire/payment/paymentMethods';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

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

/**
 * Rejects when the server refuses; this till takes money the new way as soon as it is saved. `was` is the list that
 * `methods` was made from.
 */
export async function patchPaymentMethods(
  outletId: string,
  methods: PaymentMethodConfig[],
  was?: PaymentMethodConfig[],
): Promise<void> {
  const body: PaymentMethodChange = { methods, was };
  const saved = await apiSend<PaymentMethodList>(
    'PATCH',
    `/v1/outlets/${encodeURIComponent(outletId)}/payment-methods`,
    body,
  );
  await cache.save(outletId, saved.methods);
}

export const getCachedPaymentMethodsSync = cache.peek;
/** The listener gets the id of the outlet whose methods changed. */
export const subscribePaymentMethods = cache.subscribe;
export const loadCachedPaymentMethods = cache.load;
export const saveCachedPaymentMethods = cache.save;
export const clearPaymentMethodsCache = cache.clear;
export const refreshPaymentMethodsCache = (outletId: string) =>
  cache.refresh(outletId, () => fetchPaymentMethods(outletId));
