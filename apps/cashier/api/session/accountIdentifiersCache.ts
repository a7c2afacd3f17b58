import type { Me } from '@meradin/wire/session/me';
import { createFileCache } from '../cache/fileCache';

/** By which the account is known; empty texts for what it lacks or has not proven. */
export type AccountIdentifiers = Pick<
  Me,
  'email' | 'phone' | 'email_verified_at' | 'phone_verified_at' | 'has_password'
>;

const cache = createFileCache<AccountIdentifiers>({
  name: 'account-identifiers',
  field: 'data',
  isPayload: (value): value is AccountIdentifiers =>
    typeof (value as AccountIdentifiers | null)?.email === 'string',
});

export const loadCachedAccountIdentifiers = async (): Promise<AccountIdentifiers | null> =>
  (await cache.load()) ?? null;
export const saveCachedAccountIdentifiers = cache.save;
export const clearAccountIdentifiersCache = cache.clear;
