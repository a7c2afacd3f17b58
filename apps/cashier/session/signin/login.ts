/*
 * Sends an identifier with its proof to the server and, if that is enough, makes the answer this
 * device's session. An answer that wants a second step is handed back and stores nothing.
 * `keepAccount` does the storing and can also be called on its own with an account session from
 * elsewhere.
 */
import type { AccountSession, Login, LoginAnswer, SecondStep } from '@meradin/wire/session/auth';
import { langToLocale } from '../../i18n/lang';
import { getCurrentLangAsync } from '../../i18n/translate';
import { guardCrossUserDiscard } from '../crossUserDiscard';
import { setSession } from '../merchantSession';
import { forgetRecentLogin, recordRecentLogin } from '../recentLogins';
import type { MerchantSession } from '../types';
import { authCodeOf, authRequest } from './authRequest';
import { contactFields, type LoginIdentifier } from './loginIdentifier';
import { forgetSignupDraft } from './signupDraft';

export type LoginOutcome =
  | { kind: 'authenticated'; session: MerchantSession }
  /** The password was right, and the server wants a code as well. */
  | { kind: 'second_step'; step: SecondStep };

/** Signs in with a password, with a code, or with both. */
export async function login(
  identifier: LoginIdentifier,
  proof: Pick<Login, 'password' | 'otp_code' | 'otp_token' | 'otp_via'>,
): Promise<LoginOutcome> {
  const locale = langToLocale(await getCurrentLangAsync());
  const body: Login = { ...contactFields(identifier), ...proof, locale };
  const answer = await authRequest<LoginAnswer>('/v1/auth/login', body).catch((error) => {
    // `recordRecentLogin` files logins under the email, so a phone number has no entry to drop
    // here. The removal isn't awaited, and its failure is swallowed so that the caller gets the
    // server's refusal.
    if (authCodeOf(error) === 'invalid_credentials' && identifier.kind === 'email') {
      forgetRecentLogin(identifier.email).catch(() => undefined);
    }
    throw error;
  });
  // The presence of `gate_token` alone tells the two answers apart.
  if ('gate_token' in answer) return { kind: 'second_step', step: answer };
  return { kind: 'authenticated', session: await keepAccount(answer) };
}

/** Stores who has signed in. Fails with `SessionSwitchCancelledError` when they would rather keep unsent work. */
export async function keepAccount({ token, expires_at, user }: AccountSession): Promise<MerchantSession> {
  const session: MerchantSession = {
    token,
    expiresAt: expires_at,
    user: { userID: user.user_id, displayName: user.display_name, email: user.email, kind: user.kind },
  };
  // Has to come before `setSession`: when it throws, the new session isn't stored and the signup
  // draft stays.
  await guardCrossUserDiscard(session);
  await setSession(session);
  forgetSignupDraft();
  // Not awaited, and a failure is ignored: the sign-in counts even if the list of recent logins
  // can't be written.
  recordRecentLogin(user.email, user.display_name).catch(() => undefined);
  return session;
}
