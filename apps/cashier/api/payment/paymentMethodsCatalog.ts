/*
 * Fetches the catalog of payment methods and keeps it in one file cache, shared by all outlets.
 * The watcher hands over the known catalog at once, then asks the server and tries again at
 * growing intervals until a new one is saved or the watcher is ended.
 */
import type { PaymentCatalog, PaymentCatalogEntry } from '@meradin/wire/payment/paymentMethods';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

const cache = createFileCache<PaymentCatalogEntry[]>({ name: 'payment-methods-catalog', field: 'catalog' });

export async function fetchPaymentMethodsCatalog(signal?: AbortSignal): Promise<PaymentCatalogEntry[]> {
  return (await apiFetch<PaymentCatalog>('/v1/payment-methods/catalog', { signal })).catalog;
}

type Listener = (catalog: PaymentCatalogEntry[] | null) => void;

export const getCachedPaymentMethodsCatalogSync = cache.peek;
export const loadCachedPaymentMethodsCatalog = cache.load;
export const saveCachedPaymentMethodsCatalog = cache.save;
export const clearPaymentMethodsCatalogCache = cache.clear;
export const refreshPaymentMethodsCatalogCache = () => cache.refresh(fetchPaymentMethodsCatalog);
export const subscribePaymentMethodsCatalog = (listener: Listener) =>
  cache.subscribe(() => listener(cache.peek() ?? null));

export const CATALOG_RETRY_DELAYS_MS = [5_000, 15_000, 30_000, 60_000];

/** For a payment sheet that may be open before the first catalog has come. Returns the function that ends it. */
export function watchPaymentMethodsCatalog(
  callback: Listener,
  delays: readonly number[] = CATALOG_RETRY_DELAYS_MS,
): () => void {
  // Not by the clock, which may have been set back since.
  let before: number | undefined;
  // A catalog counts as new when its time of saving differs from that of the stored one, so an old
  // copy on the device doesn't end the retries.
  const hasArrived = () => cache.savedAt() !== undefined && cache.savedAt() !== before;
  let isStopped = false;
  let retry: ReturnType<typeof setTimeout> | undefined;

  async function ask(attempt: number) {
    await refreshPaymentMethodsCatalogCache();
    // The watcher may have been ended during the request; without this check a timer would start
    // that nobody clears.
    if (isStopped || hasArrived()) return;
    // The waits are 5, 15, 30 and 60 seconds, and the last one repeats. With an empty list of
    // delays it is 60 seconds each time.
    retry = setTimeout(
      () => {
        // Another refresh may have brought the catalog during the wait.
        if (!hasArrived()) void ask(attempt + 1);
      },
      delays[Math.min(attempt, delays.length - 1)] ?? 60_000,
    );
  }

  const end = subscribePaymentMethodsCatalog(callback);
  const known = cache.peek();
  if (known) callback(known);
  void cache.load().then(() => {
    // Taken after the load and before the first request, so that it marks the stored copy and not
    // the answer.
    before = cache.savedAt();
    return ask(0);
  });
  return () => {
    isStopped = true;
    clearTimeout(retry);
    end();
  };
}
