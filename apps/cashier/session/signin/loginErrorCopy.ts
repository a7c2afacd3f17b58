import type { Translate } from '../../i18n/translate';
import { AuthError, authCodeOf } from './authRequest';
import { PASSWORD_MIN_LENGTH } from './passwordLength';

const KEYS: Record<string, string> = {
  identifier_missing: 'login.error.identifier',
  password_missing: 'login.error.password',
  network: 'login.error.network',
  api_not_configured: 'login.error.apiUnset',
  invalid_credentials: 'login.error.invalidCreds',
  phone_not_verified: 'error.code.phoneNotVerified',
  service_admin_blocked: 'login.error.serviceAdminBlocked',
  gate_expired: 'login.error.gateExpired',
  // Codes that could not be sent
  undelivered: 'otp.errors.undelivered',
  wa_unavailable: 'otp.errors.waUnavailable',
  channel_unavailable: 'otp.errors.channelUnavailable',
  channel_switch_limited: 'otp.errors.channelSwitchLimited',
  invalid_phone: 'otp.errors.invalidPhone',
  email_malformed: 'otp.errors.invalidEmail',
  // Codes that were not enough
  identifier_unproven: 'otp.errors.identifierUnproven',
  staff_identifier_unproven: 'otp.errors.staffIdentifierUnproven',
  no_account: 'otp.errors.noAccount',
  identifier_in_use: 'signup.error.inUse',
  // Messages that the person sends
  wrong_sender: 'otp.reverse.wrongSender',
  message_expired: 'otp.reverse.expired',
};

const REFUSED_CODES = ['invalid_otp', 'otp_expired', 'otp_consumed', 'not_verified', 'email_proof_invalid'];

/** The server says it in several ways; for the person it is one: this code doesn't count. */
export const isRefusedCode = (error: unknown): boolean => REFUSED_CODES.includes(authCodeOf(error));

/** Why it didn't work, for whoever isn't signed in yet. */
export const loginErrorCopy = (error: unknown, t: Translate): string =>
  codeErrorCopy(error, t) ?? t('login.error.unknown');

/** Null for what has nothing to do with codes and sign-ins. */
export function codeErrorCopy(error: unknown, t: Translate): string | null {
  const code = authCodeOf(error);
  if (code === 'rate_limited') {
    return loginRateLimitedCopy(error instanceof AuthError ? error.detail.retryAfterS : undefined, t);
  }
  if (code === 'password_too_short') return t('signup.error.passwordTooShort', { min: PASSWORD_MIN_LENGTH });
  if (isRefusedCode(error)) return t('otp.errors.invalidOtp');
  return code in KEYS ? t(KEYS[code]!) : null;
}

function loginRateLimitedCopy(seconds = 0, t: Translate): string {
  if (seconds <= 0) return t('login.error.rateLimitedSoon');
  const n = Math.ceil(seconds / 60);
  return t('login.error.rateLimited', { n });
}
