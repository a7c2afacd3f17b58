/*
 * Runs the step in which somebody proves a contact with a typed code or a sent message. It asks
 * for a challenge or takes over the one in `asked`, and `begin` prepares the digits, the countdown
 * and the focus for it. Typed digits or a verified message become a proof, which `prove` redeems
 * through `onProof`. Asking and proving are separate attempts, and each clears the other's error
 * as it starts.
 */
import type { CodeProof, OtpChallenge } from '@meradin/wire/session/otp';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useLocale } from '../../i18n/I18nProvider';
import type { AppLocale } from '../../i18n/lang';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { SessionSwitchCancelledError } from '../crossUserDiscard';
import { AuthError, authCodeOf } from './authRequest';
import { codeFailureKind } from './codeFailure';
import { isRefusedCode } from './loginErrorCopy';
import { OTP_LENGTH } from './OtpInput';
import { holderOtpToken, type MessageStatus, pollOTPStatus } from './otpRequest';
import { useResendCountdown } from './useResendCountdown';
import { useSignInAttempt } from './useSignInAttempt';

export interface CodeStepOptions<Order> {
  /** Its code is asked for as the step opens, unless that has been done. */
  order: Order;
  /**
   * Taken over as the step opens, as if it had just been answered, so no second code is sent.
   */
  asked?: OtpChallenge;
  request: (order: Order, locale: AppLocale) => Promise<OtpChallenge>;
  /** Redeems what the person has shown; rejects when that isn't enough. */
  onProof: (proof: CodeProof, order: Order) => Promise<unknown>;
  /** Whether a complete code is redeemed without a press of the button. */
  atOnce: boolean;
  onBack: () => void;
  /** The password has been too long ago. */
  onGateExpired?: (error: unknown) => void;
}

export function useCodeStep<Order>(options: CodeStepOptions<Order>) {
  const locale = useLocale();
  // Changes only once a request has succeeded: if asking for another order fails, the old one and
  // its challenge stay in use.
  const [order, setOrder] = useState(options.order);
  const [challenge, setChallenge] = useState<OtpChallenge | null>(null);
  const [digits, setDigits] = useState('');
  const [messageSeen, setMessageSeen] = useState(false);
  const asking = useSignInAttempt();
  const proving = useSignInAttempt();
  const countdown = useResendCountdown();
  // A ref, as it is counted but never drawn. Each new challenge starts it at 0.
  const wrongTries = useRef(0);
  const input = useRef<TextInputHandle>(null);

  // Has to run inside `asking.attempt`, since it throws when the delivery failed. The challenge
  // stands by then, but the countdown hasn't started.
  function begin(answer: OtpChallenge) {
    setChallenge(answer);
    // Fills the field without redeeming it, even with `atOnce`.
    setDigits(answer.dev_code ?? '');
    setMessageSeen(false);
    wrongTries.current = 0;
    if (answer.delivery_failed) throw new AuthError('undelivered');
    countdown.start();
    input.current?.focus();
  }

  const ask = (next: Order) =>
    asking.attempt(async () => {
      proving.setError(null);
      try {
        const answer = await options.request(next, locale);
        setOrder(next);
        begin(answer);
      } catch (error) {
        // The caller hears of it, and the error still goes on to become the one shown.
        if (authCodeOf(error) === 'gate_expired') options.onGateExpired?.(error);
        throw error;
      }
    });

  const prove = (proof: CodeProof) =>
    proving.attempt(async () => {
      asking.setError(null);
      try {
        await options.onProof(proof, order);
      } catch (error) {
        if (error instanceof SessionSwitchCancelledError) options.onBack();
        // Other failures keep the digits and don't count as a wrong try, so the same code can be
        // sent again.
        if (!isRefusedCode(error)) throw error;
        setDigits('');
        input.current?.focus();
        wrongTries.current += 1;
        const code = authCodeOf(error);
        const kind = codeFailureKind(code, wrongTries.current, challenge?.expires_at, clockNow());
        // A message that was sent can't be corrected as typed digits can.
        if (!proof.otp_token && kind !== 'dead') throw error;
        // Neither a refused message nor a dead code can be tried again, so the challenge goes and
        // a new one must be asked for.
        setChallenge(null);
        throw new AuthError('message_expired');
      }
    });

  const askFirst = useEffectEvent(() =>
    options.asked ? asking.attempt(async () => begin(options.asked!)) : ask(options.order),
  );
  // The empty list ties this to the opening: a later change of `options.order` asks for nothing,
  // that takes a call of `ask`.
  useEffect(() => {
    void askFirst();
  }, []);

  // A wrong sender leaves the challenge in place; each other status except `verified` ends it.
  const hear = useEffectEvent((sent: OtpChallenge, status: MessageStatus) => {
    if (status === 'wrong_sender') return proving.setError(new AuthError('wrong_sender'));
    if (status !== 'verified') {
      setChallenge(null);
      return proving.setError(new AuthError('message_expired'));
    }
    proving.setError(null);
    setMessageSeen(true);
    // Built from `sent`, because `messageSeen` and the proof below change only with the next
    // render.
    if (options.atOnce) void prove({ otp_token: holderOtpToken(sent) });
  });
  useEffect(() => {
    if (challenge?.mode === 'reverse') return pollOTPStatus(challenge, (status) => hear(challenge, status));
  }, [challenge]);

  let proof: CodeProof | null = null;
  // A verified message goes before typed digits, even when those are complete.
  if (challenge && messageSeen) proof = { otp_token: holderOtpToken(challenge) };
  else if (digits.length === OTP_LENGTH) proof = { otp_code: digits };

  return {
    order,
    challenge,
    digits,
    messageSeen,
    input,
    countdown,
    asking: asking.busy,
    proving: proving.busy,
    error: proving.error ?? asking.error,
    ask,
    /** Null until there is something to redeem. */
    submit: proof && (() => prove(proof)),
    // Redeems `next` and not `digits`, which still holds the text from before this key.
    type(next: string) {
      setDigits(next);
      proving.setError(null);
      if (options.atOnce && next.length === OTP_LENGTH) void prove({ otp_code: next });
    },
  };
}
