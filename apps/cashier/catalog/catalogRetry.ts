export const CATALOG_RETRY_DELAYS_MS = [2_000, 5_000, 15_000, 30_000] as const;
export const CATALOG_RETRY_STEADY_MS = 60_000;

/** Before retry number `attempt`, counted from 0. */
export const catalogRetryDelayMs = (attempt: number): number =>
  CATALOG_RETRY_DELAYS_MS[attempt] ?? CATALOG_RETRY_STEADY_MS;

/** A refusal would only be repeated. */
export const shouldRetryCatalog = (status?: number | null): boolean => !status || status >= 500;

interface CatalogRetry {
  attempt: number;
  isOffline: () => boolean;
  retry: (nextAttempt: number) => void;
}

/** Tries once more after a while; without a connection it goes on waiting. Returns what ends that. */
export function startCatalogRetry({ attempt, isOffline, retry }: CatalogRetry): () => void {
  const delay = catalogRetryDelayMs(attempt);
  let timer: ReturnType<typeof setTimeout>;
  const arm = () => {
    timer = setTimeout(() => (isOffline() ? arm() : retry(attempt + 1)), delay);
  };
  arm();
  return () => clearTimeout(timer);
}
