/*
 * Keeps a small state machine: `step` decides whether the sign-in form, the code screen, the
 * password reset or the sign-up is drawn. A password sign-in calls `login`, which either
 * authenticates at once or answers with a gate token that leads to the code step; signing in
 * without a password goes to that step directly. There `redeem` calls `login` again with the proof
 * and then `enterAfterAccountSignIn`. The typed identifier and password live in `form`, above the
 * steps, so they survive a change of screen and are still there when the code comes back.
 */
import type { CodeProof } from '@meradin/wire/session/otp';
import { useEffect, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { fetchAuthPolicyOrNull } from '../../shell/update/authPolicy';
import { enterAfterAccountSignIn } from '../gate/enterAfterAccountSignIn';
import { listRecentLogins } from '../recentLogins';
import { AuthError } from './authRequest';
import { login } from './login';
import { contactFields, isSendable, type LoginIdentifier, loginIdentifierOf } from './loginIdentifier';
import { OtpVerifyScreen } from './OtpVerifyScreen';
import { type OtpTarget, requestLoginOTP } from './otpRequest';
import { ResetPasswordScreen } from './ResetPasswordScreen';
import { SignInScreen } from './SignInScreen';
import { SignUp } from './SignUp';
import { restoreSignupDraft } from './signupDraft';
import { peekSignupPrefill } from './signupLink';
import { useSignInAttempt } from './useSignInAttempt';

/**
 * Each step carries just what its screen needs. The code step keeps the parsed identifier beside
 * the order, because an order made from a gate token does not say who is signing in.
 */
type Step =
  | { at: 'form'; passwordChanged?: boolean }
  | { at: 'code'; identifier: LoginIdentifier; order: OtpTarget }
  | { at: 'forgot' }
  | { at: 'signup'; contact: string };

/** The screens of a device without an account. */
export function LoginScreen({ opensSignup }: { opensSignup: boolean }) {
  const t = useT();
  // Only the first render decides the starting step; a later change of `opensSignup` does not move
  // the user.
  const [step, setStep] = useState<Step>(
    opensSignup ? { at: 'signup', contact: peekSignupPrefill() } : { at: 'form' },
  );
  const [form, setForm] = useState({ identifier: '', password: '' });
  const { busy, error, setError, attempt } = useSignInAttempt();
  const [isWhatsAppDown, setWhatsAppDown] = useState(false);
  // The way back to the form from the other steps. Without arguments it also clears the old error
  // and the "password changed" notice; `form` itself is left as it was.
  const toForm = (next: { passwordChanged?: boolean; error?: unknown } = {}) => {
    setError(next.error);
    setStep({ at: 'form', passwordChanged: next.passwordChanged });
  };

  // Three independent lookups, started once on mount. Their answers may come late and in any
  // order, so the two that touch the screen check the current state before changing it.
  useEffect(() => {
    // Without a policy the flag stays false, so WhatsApp counts as working unless the policy says
    // otherwise.
    void fetchAuthPolicyOrNull().then((policy) => setWhatsAppDown(policy?.whatsappDown === true));
    // A kept draft reopens the sign-up only if the form is still showing; a user already at the
    // code or reset step is not pulled away. The empty contact lets `SignUp` fall back to the one
    // in the draft.
    restoreSignupDraft().then(
      (draft) => draft && setStep((now) => (now.at === 'form' ? { at: 'signup', contact: '' } : now)),
      () => undefined,
    );
    // Fills in the last login's address, but never over something already typed. A failed read
    // just leaves the field empty.
    listRecentLogins().then(
      ([last]) => last && setForm((now) => (now.identifier ? now : { ...now, identifier: last.email })),
      () => undefined,
    );
  }, []);

  // Throws instead of returning null, so call it inside `attempt`, as both callers do.
  function identifierOrFail(): LoginIdentifier {
    const identifier = loginIdentifierOf(form.identifier);
    if (!isSendable(identifier)) throw new AuthError('identifier_missing');
    return identifier;
  }

  const submit = () =>
    attempt(async () => {
      const identifier = identifierOrFail();
      if (!form.password) throw new AuthError('password_missing');
      const outcome = await login(identifier, { password: form.password });
      if (outcome.kind === 'authenticated') return enterAfterAccountSignIn();
      // The order holds nothing but the gate token. That token is also how `redeem` later knows
      // that the password has to go along with the code.
      setStep({ at: 'code', identifier, order: { gate_token: outcome.step.gate_token } });
    });

  const withoutPassword = () =>
    attempt(async () => {
      const identifier = identifierOrFail();
      // For a number while WhatsApp is down, `channel: 'email'` is added to the order. An address
      // gets no channel, and neither does a number while WhatsApp works.
      const goesByEmail = identifier.kind === 'phone' && isWhatsAppDown;
      const order = { ...contactFields(identifier), ...(goesByEmail && { channel: 'email' as const }) };
      // No code has been requested yet at this point; `OtpVerifyScreen` is given the order and
      // `requestLoginOTP` to do that.
      setStep({ at: 'code', identifier, order });
    });

  if (step.at === 'code') {
    const { identifier } = step;
    // Uses the order handed over with the proof, not `step.order`, since the user may have
    // switched channel meanwhile. A gate token adds the password again; a number whose code went
    // by email adds `otp_via`. An order of phone and channel "email" thus sends the proof and
    // `otp_via`, but no password.
    const redeem = async (proof: CodeProof, { gate_token, phone, channel }: OtpTarget) => {
      await login(identifier, {
        ...proof,
        ...(gate_token && { password: form.password }),
        ...(phone && channel === 'email' && { otp_via: 'email' }),
      });
      await enterAfterAccountSignIn();
    };
    return (
      <OtpVerifyScreen
        order={step.order}
        request={requestLoginOTP}
        onProof={redeem}
        submitLabel={t('login.submit')}
        isWhatsAppDown={isWhatsAppDown}
        onBack={() => toForm()}
        onGateExpired={(error) => toForm({ error })}
        onRegister={() => setStep({ at: 'signup', contact: form.identifier })}
      />
    );
  }
  if (step.at === 'signup') {
    // Takes over the contact from the sign-up and empties the password, which may have been typed
    // for another account.
    const signInWith = (identifier: string) => {
      setForm({ identifier, password: '' });
      toForm();
    };
    return <SignUp contact={step.contact} onBack={() => toForm()} onSignIn={signInWith} />;
  }
  if (step.at === 'forgot') {
    return (
      <ResetPasswordScreen
        identifier={form.identifier}
        onBack={() => toForm()}
        onResetDone={(identifier) => {
          // The old password no longer fits after a reset, so the field is emptied and the new one
          // has to be typed.
          setForm({ identifier, password: '' });
          toForm({ passwordChanged: true });
        }}
      />
    );
  }
  return (
    <SignInScreen
      {...form}
      onChange={(change) => setForm((now) => ({ ...now, ...change }))}
      busy={busy}
      error={error}
      passwordChanged={step.passwordChanged}
      isWhatsAppDown={isWhatsAppDown}
      onSubmit={submit}
      onCode={withoutPassword}
      onForgot={() => setStep({ at: 'forgot' })}
      onRegister={() => setStep({ at: 'signup', contact: '' })}
    />
  );
}
