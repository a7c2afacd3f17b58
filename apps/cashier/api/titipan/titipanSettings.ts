import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

const cache = createScopedFileCache<TitipanSettings>({
  name: 'titipan-settings',
  field: 'settings',
  scopeKey: 'outletId',
  isPayload: (value): value is TitipanSettings => typeof value === 'object' && value !== null,
});

export const getTitipanSettings = (outletId: string): Promise<TitipanSettings> =>
  apiFetch(`/v1/outlets/${encodeURIComponent(outletId)}/titipan-settings`);

export const loadCachedTitipanSettings = async (outletId: string): Promise<TitipanSettings | null> =>
  (await cache.load(outletId)) ?? null;

/** Fails when the server can't be asked; what is cached stays. */
export async function refreshTitipanSettings(outletId: string): Promise<TitipanSettings> {
  const settings = await getTitipanSettings(outletId);
  void cache.save(outletId, settings);
  return settings;
}
