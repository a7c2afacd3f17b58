import type { Translate } from '../../i18n/translate';
import { AuthError } from './authRequest';

const KEYS: Record<string, string> = {
  invalid_credentials: 'login.error.invalidCreds',
  phone_not_verified: 'error.code.phoneNotVerified',
  service_admin_blocked: 'login.error.serviceAdminBlocked',
  network: 'login.error.network',
  api_not_configured: 'login.error.apiUnset',
  gate_expired: 'login.error.gateExpired',
};

/** Why a sign-in failed, as a text. */
export function loginErrorCopy(error: unknown, t: Translate): string {
  if (!(error instanceof AuthError)) return t('login.error.unknown');
  if (error.code === 'rate_limited') return loginRateLimitedCopy(error.detail.retryAfterS, t);
  return t(KEYS[error.code] ?? 'login.error.unknown');
}

export function loginRateLimitedCopy(seconds: number | undefined, t: Translate): string {
  if (!seconds || seconds <= 0) return t('login.error.rateLimitedSoon');
  const n = Math.ceil(seconds / 60);
  return n === 1 ? t('login.error.rateLimitedOne') : t('login.error.rateLimited', { n });
}
