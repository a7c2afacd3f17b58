import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { allOf } from '../../platform/allOf';
import { createFollower } from '../cache/createFollower';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { onCatalogStreamSignal } from '../stream/streamSignals';

const cache = createScopedFileCache<TitipanSettings>({
  name: 'titipan-settings',
  field: 'settings',
  scopeKey: 'outletId',
  isPayload: (value): value is TitipanSettings => typeof value === 'object' && value !== null,
});

export const getTitipanSettings = (outletId: string): Promise<TitipanSettings> =>
  apiFetch(`/v1/outlets/${encodeURIComponent(outletId)}/titipan-settings`);

/** Keeps all other fields as they are. */
export async function patchTitipanSettings(
  outletId: string,
  change: TitipanSettings,
): Promise<TitipanSettings> {
  const path = `/v1/outlets/${encodeURIComponent(outletId)}/titipan-settings`;
  const saved = await apiSend<TitipanSettings>('PATCH', path, change);
  void cache.save(outletId, saved);
  return saved;
}

/** The copy that this run knows, for use while drawing. */
export const peekTitipanSettings = (outletId: string): TitipanSettings | null => cache.peek(outletId) ?? null;

export const subscribeTitipanSettings = cache.subscribe;
/** What is known stays where the server can't be asked, or was asked before a change. */
const refreshTitipanSettings = (outletId: string): Promise<void> =>
  cache.refresh(outletId, () => getTitipanSettings(outletId));

/** A till takes things in all day, while the owner may change the terms elsewhere. */
export const followTitipanSettings = createFollower((outletId) => {
  const read = () => void refreshTitipanSettings(outletId);
  void cache.load(outletId).then(read);
  return allOf([
    onCatalogStreamSignal('settings_changed', read),
    subscribeOnlineStatus((status) => status === 'online' && read()),
  ]);
});
