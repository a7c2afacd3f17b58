/*
 * Keeps the expiring batches of each outlet on the device and writes batches off. A refresh stores
 * only the rows of the report in its usual window, while a report for another window goes straight
 * to the caller and leaves the cache alone.
 */
import type { BatchWriteOff, BatchWrittenOff, ExpiryReport, ExpiryRow } from '@meradin/wire/stock/inventory';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { refreshInventoryLevelsCache } from './inventoryLevels';

/** The batches that expire within the server's usual 30 days. */
const cache = createScopedFileCache<ExpiryRow[]>({
  name: 'stock-batches-expiry',
  field: 'rows',
  scopeKey: 'outletId',
});

export function fetchExpiryReport(outletId: string, withinDays?: number): Promise<ExpiryReport> {
  // Only undefined leaves the window to the server; 0 is sent as a window of its own.
  const window = withinDays === undefined ? '' : `&within_days=${withinDays}`;
  return apiFetch(`/v1/inventory/expiry-report?outlet_id=${encodeURIComponent(outletId)}${window}`);
}

export const getCachedExpiryRows = cache.peek;
export const subscribeExpiryRows = cache.subscribe;
export const loadCachedExpiryRows = cache.load;
export const saveCachedExpiryRows = cache.save;
export const clearStockBatchesCache = cache.clear;
export const refreshStockBatchesCache = (outletId: string) =>
  cache.refresh(outletId, async () => (await fetchExpiryReport(outletId)).rows);

/** Rejects when the server refuses. A repeated try with the same event id throws away once. */
export async function writeOffBatch(
  body: BatchWriteOff,
  approval?: string,
): Promise<BatchWrittenOff | undefined> {
  const path = '/v1/inventory/batches/write-off';
  const answer = await apiSend<BatchWrittenOff | undefined>('POST', path, body, { approval });
  // A write-off changes both the stock and the batches. The levels follow in the background, but
  // the batch rows are awaited, so a caller that goes on already sees the new list.
  void refreshInventoryLevelsCache(body.outlet_id);
  await refreshStockBatchesCache(body.outlet_id);
  return answer;
}
