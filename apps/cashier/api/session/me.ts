import type { Me, MeAccess } from '@meradin/wire/session/me';
import type { Channel } from '@meradin/wire/session/otp';
import { useSyncExternalStore } from 'react';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';
import { getItemAsync, setItemAsync } from '../storage/fastStorage';
import { rememberTenantNames } from '../storage/tenantNames';

export type MeAccessTenant = MeAccess['tenants'][number];

/** Stays over a restart: without the businesses' settings, a bill made offline would be rounded wrong. */
const cache = createFileCache<MeAccess>({
  name: 'me-access',
  field: 'access',
  isPayload: (value): value is MeAccess => Array.isArray((value as MeAccess | null)?.tenants),
});

export const hydrateMeAccess = cache.load;
export const clearCachedMeAccess = cache.clear;
export const getCachedMeAccess = (): MeAccess | null => cache.peek() ?? null;
export const useMeAccess = (): MeAccess | null => useSyncExternalStore(cache.subscribe, getCachedMeAccess);

const ANY_WAY: readonly Channel[] = ['whatsapp', 'email'];
/** By which ways the server writes to people for this business. Earlier servers don't say, and take any. */
export const useSendsBy = (): readonly Channel[] => useMeAccess()?.sends_by ?? ANY_WAY;

/** Else the shop tells customers from its own. */
export const useSendsWhatsApp = (): boolean => useSendsBy().includes('whatsapp');

/** Never fails: what is known stays. */
export const fetchMeAccess = (): Promise<void> =>
  cache.refresh(async () => {
    const access = await apiFetch<MeAccess>('/v1/me/access', { revalidateBootReuse: true });
    rememberTenantNames(access.tenants);
    return access;
  });

/** Another person works the till. The settings of the businesses stay until the server sends new ones. */
export async function passMeAccessTo(userId: string): Promise<void> {
  const access = await cache.load();
  if (access && access.user_id !== userId) await cache.save({ ...access, user_id: userId });
}

export const pairedTenantOf = (
  access: MeAccess | null,
  tenantId: string | null | undefined,
): MeAccessTenant | undefined => access?.tenants.find(({ id }) => id === tenantId);

/** Empty when it isn't known. */
export const cachedTenantDisplayName = (tenantId: string): string =>
  pairedTenantOf(getCachedMeAccess(), tenantId)?.display_name ?? '';

/** The record of the account itself, whoever works the till. */
export const fetchSessionAccountMe = (): Promise<Me> =>
  apiFetch<Me>('/v1/me', { sessionScoped: true, revalidateBootReuse: true });

const pinSetKey = (userId: string, tenantId: string) =>
  `meradin.cashier.pinSet.v1.${encodeURIComponent(userId)}.${encodeURIComponent(tenantId)}`;

/** This device has seen the person's PIN at work. */
export const markCashierPinSetConfirmed = (userId: string, tenantId: string): Promise<void> =>
  setItemAsync(pinSetKey(userId, tenantId), '1');
export const isCashierPinSetConfirmed = async (userId: string, tenantId: string): Promise<boolean> =>
  (await getItemAsync(pinSetKey(userId, tenantId))) === '1';
