import type { BestSellers } from '@meradin/wire/catalog/bestSellers';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

export const BEST_SELLERS_REFRESH_MS = 600_000;
const FETCH_LIMIT = 30;

/** What each outlet has sold most of, the best first. */
const cache = createScopedFileCache<readonly string[]>({
  name: 'best-sellers',
  field: 'itemIds',
  scopeKey: 'outletId',
});

export const getCachedBestSellers = cache.peek;
export const loadCachedBestSellers = cache.load;
export const subscribeBestSellers = cache.subscribe;

const readAt = new Map<string, number>();

/** Asks no more often than the list changes noticeably, and once after each start. */
export async function refreshBestSellers(outletId: string, now = Date.now()): Promise<void> {
  if (cache.peek(outletId) && now - (readAt.get(outletId) ?? 0) < BEST_SELLERS_REFRESH_MS) return;
  await cache.refresh(outletId, async () => {
    const path = `/v1/outlets/${encodeURIComponent(outletId)}/best-sellers?limit=${FETCH_LIMIT}`;
    const { item_ids } = await apiFetch<BestSellers>(path);
    readAt.set(outletId, now);
    return item_ids;
  });
}
