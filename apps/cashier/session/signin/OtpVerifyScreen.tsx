/*
 * Asks for a one-time code, takes it and passes the proof to the caller, which decides what it is
 * good for. `useCodeStep` holds the order, the challenge and the error; this component derives
 * from them which title, links and alternative channel to show, and `CodeEntry` draws the entry.
 * The caller steers it through `request`, `onProof` and the optional callbacks. `otherWay` works
 * out whether the same order can be sent through the other channel.
 */
import type { OtpChallenge } from '@meradin/wire/session/otp';
import type { ReactNode } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { AuthFrame } from './AuthFrame';
import { AuthError, authCodeOf } from './authRequest';
import { CodeEntry } from './CodeEntry';
import { codeLead } from './codeLead';
import { loginErrorCopy } from './loginErrorCopy';
import { type OtpTarget, requestLoginOTP } from './otpRequest';
import { TextLink } from './TextLink';
import { type CodeStepOptions, useCodeStep } from './useCodeStep';

/** Proves a number or an address, for a sign-in, a sign-up or a new password. */
export function OtpVerifyScreen(
  props: Omit<CodeStepOptions<OtpTarget>, 'atOnce'> & {
    /** What happens with the code. */
    submitLabel: string;
    /** What else is asked for; the button then waits for `ready`. */
    children?: ReactNode;
    /**
     * Left out by callers without extra fields; `NewPassword` ties it to the length of the
     * password.
     */
    ready?: boolean;
    /** For a number or an address without an account. */
    onRegister?: () => void;
    /** For one that has an account already. */
    onSignIn?: () => void;
    /** No code goes there. */
    isWhatsAppDown?: boolean;
  },
) {
  const t = useT();
  const { onBack, onRegister, onSignIn } = props;
  // `atOnce` is off as soon as extra fields are passed in, since a complete code is then not all
  // that the user has to fill in.
  const step = useCodeStep({ ...props, atOnce: !props.children });
  const { challenge, error } = step;
  const busy = step.asking || step.proving;
  // Compares the function itself, so a sign-in must pass `requestLoginOTP` unwrapped. A wrapper
  // around it would lose the channel switch and the way back to the password.
  const signsIn = props.request === requestLoginOTP;
  const other = signsIn ? otherWay(step.order, challenge, props.isWhatsAppDown) : null;
  const byOther = other && {
    label: t(other.channel === 'email' ? 'login.codeByEmail' : 'login.codeByWhatsApp'),
    // Asks anew with the same number or gate token and only the channel swapped.
    onPress: () => void step.ask(other),
  };
  // When WhatsApp fails, the other channel moves from the links to `instead`. If there is none,
  // going back to enter an address takes its place. The `!isDown` checks below keep the same offer
  // from showing twice.
  const isDown = authCodeOf(error) === 'wa_unavailable';
  // Offered only when the error's own detail allows it; `onBack` then leads to the form with the
  // password field.
  const mayUsePassword = signsIn && error instanceof AuthError && error.detail.passwordLogin;

  return (
    <AuthFrame
      title={t(challenge?.mode === 'reverse' ? 'otp.reverse.title' : 'otp.title')}
      lead={codeLead(challenge, step.asking, t, step.order)}
      onBack={onBack}
    >
      <CodeEntry
        step={step}
        errorText={(failure) => loginErrorCopy(failure, t)}
        submitLabel={props.submitLabel}
        ready={props.ready}
        instead={isDown ? (byOther ?? { label: t('otp.useEmail'), onPress: onBack }) : undefined}
        ways={
          <>
            {authCodeOf(error) === 'no_account' && onRegister && (
              <TextLink label={t('login.register')} onPress={onRegister} />
            )}
            {authCodeOf(error) === 'identifier_in_use' && onSignIn && (
              <TextLink label={t('login.submit')} onPress={onSignIn} strong />
            )}
            {!signsIn && !isDown && (
              <TextLink label={t('otp.changeContact')} disabled={busy} onPress={onBack} />
            )}
            {mayUsePassword && <TextLink label={t('otp.usePassword')} onPress={onBack} />}
            {byOther && !isDown && <TextLink {...byOther} disabled={busy} />}
          </>
        }
      >
        {props.children}
      </CodeEntry>
    </AuthFrame>
  );
}

/** The same proof through the other channel, where the server knows one. */
function otherWay(
  order: OtpTarget,
  challenge: OtpChallenge | null,
  isWhatsAppDown = false,
): OtpTarget | null {
  // Only a gate token or a number can switch channel. An order with just an address has no second
  // way.
  if (!order.gate_token && !order.phone) return null;
  // The channel the challenge reports wins over the one ordered. With neither known, the code
  // counts as sent by WhatsApp, so email is the alternative.
  const isByEmail = (challenge?.channel ?? order.channel) === 'email';
  if (isByEmail && isWhatsAppDown) return null;
  const channel = isByEmail ? 'whatsapp' : 'email';
  // Only a list that lacks the channel rules it out. With `channels` of just "whatsapp", email is
  // not offered; with no challenge or no list it is, because undefined is not false.
  return challenge?.channels?.includes(channel) === false ? null : { ...order, channel };
}
