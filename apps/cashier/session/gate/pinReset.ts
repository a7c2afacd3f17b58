/*
 * Lets the signed-in account replace a forgotten PIN with a code, and turns failures into
 * something the screen can show. Both requests go through asAccount, which reduces a failure to a
 * code inside an AuthError. problemOf then looks that code up and returns the text's key and
 * whether trying again makes sense.
 */
import type { CodeProof, OtpChallenge } from '@meradin/wire/session/otp';
import { apiErrorCode, errorStatus } from '../../api/http/errors';
import { getSessionToken } from '../../api/http/tokens';
import { requestPinResetVerification, resetOwnCashierPinWithCode } from '../../api/session/ownPin';
import { AuthError, authCodeOf } from '../signin/authRequest';

/** Both fail with an `AuthError`, which `problemOf` puts into words. */
export const askForPhoneProof = (locale: string): Promise<OtpChallenge> =>
  asAccount('rate_limited', () => requestPinResetVerification(locale));

export const setPinWithWhatsApp = (proof: CodeProof, newPin: string): Promise<void> =>
  asAccount('too_many_attempts', () => resetOwnCashierPinWithCode(proof, newPin));

/**
 * The caller names its own code for status 429, and that wins over the server's. Asking for a code
 * yields 'rate_limited', which may be retried; setting the PIN yields 'too_many_attempts', which
 * may not.
 */
async function asAccount<Answer>(tooMany: string, ask: () => Promise<Answer>): Promise<Answer> {
  // Thrown before the try, so the code stays 'no_session' and no request is made.
  if (!getSessionToken()) throw new AuthError('no_session');
  try {
    // Awaited here so that a rejected request reaches the catch.
    return await ask();
  } catch (failure) {
    // A failure without a code becomes 'network', which the table doesn't list, so it gets the
    // general text of problemOf.
    throw new AuthError(errorStatus(failure) === 429 ? tooMany : (apiErrorCode(failure) ?? 'network'));
  }
}

export interface PinResetProblem {
  /** Of its text. */
  key: string;
  /** Whether another try may go better. */
  retry: boolean;
  /** No code will ever come. */
  lacksPhone?: boolean;
}

const problem = (key: string, retry = true): PinResetProblem => ({ key, retry });
const noPhone = (key: string): PinResetProblem => ({ key, retry: false, lacksPhone: true });
const NO_SESSION = problem('changePin.forgot.noSession', false);
const WRONG_CODE = problem('pinReset.err.invalidCode');

/**
 * Several codes may share one problem where the person can do the same about them. A code added
 * here needs no other change in this module.
 */
const PROBLEMS = new Map<string, PinResetProblem>([
  ['phone_missing', noPhone('pinReset.err.noPhone')],
  ['phone_unproven', noPhone('pinReset.err.phoneUnproven')],
  ['wa_unavailable', problem('pinReset.err.waUnavailable')],
  ['undelivered', problem('otp.errors.undelivered')],
  ['rate_limited', problem('pinReset.err.rateLimited')],
  ['too_many_attempts', problem('error.code.tooManyAttempts', false)],
  ['no_session', NO_SESSION],
  ['full_sign_in_required', NO_SESSION],
  ['merchant_account_required', NO_SESSION],
  ['invalid_otp', WRONG_CODE],
  ['not_verified', WRONG_CODE],
  ['otp_consumed', WRONG_CODE],
  ['expired', problem('otp.reverse.expired')],
  ['message_expired', problem('otp.reverse.expired')],
  ['consumed', problem('otp.reverse.alreadyUsed')],
  ['wrong_sender', problem('otp.reverse.wrongSender')],
]);

export const problemOf = (failure: unknown): PinResetProblem =>
  PROBLEMS.get(authCodeOf(failure)) ?? problem('pinReset.err.onlineOnly');
