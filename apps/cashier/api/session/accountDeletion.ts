/*
 * Deletes the account of the session and shows beforehand what that entails. An account without a
 * password first asks for a code; the password or code then goes as proof to `deleteOwnAccount`,
 * which turns a failed request into one of five reasons for the screen.
 */
import type { DeleteAccount, DeletionPreview } from '@meradin/wire/session/accountDeletion';
import type { CodeWishes, OtpChallenge } from '@meradin/wire/session/otp';
import { apiFetch, apiFetchRaw, apiSend } from '../http/client';
import { apiErrorCode, errorStatus, isNotFromApi } from '../http/errors';
import { writeRequest } from '../http/request';

export type DeletionFailure = 'wrong_password' | 'wrong_code' | 'rate_limited' | 'network' | 'refused';

/** What goes and what stays. */
export const fetchDeletionPreview = (): Promise<DeletionPreview> =>
  apiFetch('/v1/users/me/deletion-preview', { revalidateBootReuse: true, sessionScoped: true });

/** For an account without a password. */
export const requestDeletionCode = (locale: string): Promise<OtpChallenge> =>
  apiSend('POST', '/v1/users/me/delete/verify', { locale, holds_secret: true } satisfies CodeWishes, {
    sessionScoped: true,
  });

/** Of whoever works the till. Fails with a `DeletionFailure` as its message. */
export async function deleteOwnAccount(proof: DeleteAccount): Promise<void> {
  try {
    await apiFetchRaw('/v1/users/me/delete', writeRequest('POST', proof, { sessionScoped: true }));
  } catch (cause) {
    // Callers read the reason from the message; the first error stays reachable as `cause`.
    throw new Error(failureOf(cause), { cause });
  }
}

const WRONG_CODE = ['invalid_otp', 'otp_consumed', 'otp_expired', 'not_verified'];

/**
 * The error code is looked at before the status, so a 429 with `otp_expired` is `wrong_code`, not
 * `rate_limited`.
 */
function failureOf(error: unknown): DeletionFailure {
  const code = apiErrorCode(error) ?? '';
  if (code === 'invalid_current_password') return 'wrong_password';
  if (WRONG_CODE.includes(code)) return 'wrong_code';
  const status = errorStatus(error);
  if (status === 429) return 'rate_limited';
  // Without an answer from the API, or with a 5xx, it counts as `network`; a 403 with an unlisted
  // code is `refused`.
  return isNotFromApi(error) || status === null || status >= 500 ? 'network' : 'refused';
}
