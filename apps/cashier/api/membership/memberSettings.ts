import type { MemberSettings, MemberSettingsChange } from '@meradin/wire/membership/memberSettings';
import { allOf } from '../../platform/allOf';
import { createFollower } from '../cache/createFollower';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { onCatalogStreamSignal } from '../stream/streamSignals';

export type { MemberSettings };

/** The door follows them without a connection, too. */
const cache = createScopedFileCache<MemberSettings>({
  name: 'member-settings',
  field: 'settings',
  scopeKey: 'outletId',
  isPayload: (value): value is MemberSettings =>
    typeof (value as MemberSettings | null)?.duplicate_window_min === 'number',
});

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/member-settings`;

export const fetchMemberSettings = (outletId: string): Promise<MemberSettings> => apiFetch(pathOf(outletId));
export const peekMemberSettings = cache.peek;
export const subscribeMemberSettings = cache.subscribe;
export const refreshMemberSettings = (outletId: string) =>
  cache.refresh(outletId, () => fetchMemberSettings(outletId));

export async function patchMemberSettings(
  outletId: string,
  change: MemberSettingsChange,
): Promise<MemberSettings> {
  const settings = await apiSend<MemberSettings>('PATCH', pathOf(outletId), change);
  void cache.save(outletId, settings);
  return settings;
}

export const followMemberSettings = createFollower((outletId) => {
  const read = () => void refreshMemberSettings(outletId);
  void cache.load(outletId).then(read);
  return allOf([
    onCatalogStreamSignal('settings_changed', read),
    subscribeOnlineStatus((status) => status === 'online' && read()),
  ]);
});
