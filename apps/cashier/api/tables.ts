/*
 * Fetches an outlet's tables and keeps the list in a file cache by outlet, so that screens can
 * show it before the server answers.
 */
import type { FloorTable, FloorTableList } from '@meradin/wire/tables';
import { createScopedFileCache } from './cache/fileCache';
import { apiFetch } from './http/client';

const cache = createScopedFileCache<FloorTable[]>({ name: 'tables', field: 'tables', scopeKey: 'outletId' });

export async function fetchTables(outletId: string, signal?: AbortSignal): Promise<FloorTable[]> {
  const path = `/v1/tables?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<FloorTableList>(path, { signal })).tables;
}

export const loadCachedTables = cache.load;
export const saveCachedTables = cache.save;
export const clearTablesCache = cache.clear;
export const refreshTablesCache = (outletId: string) => cache.refresh(outletId, () => fetchTables(outletId));

/** Shows a table that was just made without asking for the whole list again. */
export async function cacheCreatedTable(outletId: string, table: FloorTable): Promise<void> {
  // Without a known list nothing is saved: one table alone would pass for the whole list. A table
  // with the same id is replaced and goes to the end.
  const known = cache.peek(outletId);
  if (known) await cache.save(outletId, [...known.filter(({ id }) => id !== table.id), table]);
}
