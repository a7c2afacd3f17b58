/*
 * Finds the text for a failed verification or change, from the most specific source to the most
 * general.
 */
import { translateApiError } from '../../api/http/translateApiError';
import type { Translate } from '../../i18n/translate';
import { authCodeOf } from '../signin/authRequest';
import { codeErrorCopy } from '../signin/loginErrorCopy';

const KEYS: Partial<Record<string, string>> = {
  identifier_in_use: 'account.ids.err.inUse',
  identifier_unchanged: 'account.ids.err.unchanged',
  identifier_already_verified: 'account.ids.err.alreadyVerified',
  change_cancelled: 'account.ids.err.cancelled',
};

/** Why a number or an address could not be verified or changed. */
export function identifierErrorCopy(error: unknown, t: Translate): string {
  // A code in KEYS wins; otherwise codeErrorCopy is asked, and only when it has nothing does
  // translateApiError answer, with the generic key to fall back on.
  const key = KEYS[authCodeOf(error)];
  return key ? t(key) : (codeErrorCopy(error, t) ?? translateApiError(error, t, 'account.ids.err.generic'));
}
