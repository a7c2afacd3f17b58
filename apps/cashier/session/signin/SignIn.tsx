/*
 * Holds the typed identifier and password for `SignInScreen` and, on submit, checks them, calls
 * `login` and then `enterAfterAccountSignIn`. `busy` drives the display, while the `running` ref
 * keeps a second submit from starting.
 */
import { useRef, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { SessionSwitchCancelledError } from '../crossUserDiscard';
import { enterAfterAccountSignIn } from '../gate/enterAfterAccountSignIn';
import { login } from './login';
import { loginErrorCopy } from './loginErrorCopy';
import { isSendable, loginIdentifierOf } from './loginIdentifier';
import { SignInScreen } from './SignInScreen';

/** The screens of a device without an account. */
export function SignIn(_: { opensSignup: boolean }) {
  const t = useT();
  const [form, setForm] = useState({ identifier: '', password: '' });
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  // A ref changes at once, while `busy` is only seen after the next render. Two quick taps could
  // both pass a check on `busy`.
  const running = useRef(false);

  async function submit() {
    const identifier = loginIdentifierOf(form.identifier);
    // Both checks come before the lock is taken, so these early returns have nothing to release.
    if (!isSendable(identifier)) return setError(t('login.error.identifier'));
    if (!form.password) return setError(t('login.error.password'));
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setError(undefined);
    try {
      await login(identifier, { password: form.password });
      await enterAfterAccountSignIn();
    } catch (failure) {
      // A cancelled session switch was the user's own choice and shows no error.
      if (!(failure instanceof SessionSwitchCancelledError)) setError(loginErrorCopy(failure, t));
    } finally {
      // Released on success and failure alike; otherwise one failed try would block all later
      // ones.
      running.current = false;
      setBusy(false);
    }
  }

  return (
    <SignInScreen
      {...form}
      onChange={(change) => setForm((now) => ({ ...now, ...change }))}
      busy={busy}
      error={error}
      onSubmit={submit}
      onCode={() => {}}
      onForgot={() => {}}
      onRegister={() => {}}
    />
  );
}
