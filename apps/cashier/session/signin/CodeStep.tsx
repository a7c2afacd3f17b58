/*
 * Shows the step in which a person proves a number or an address, either by typing a code or, in
 * the `reverse` mode, by sending a message themselves. `useCodeStep` keeps the state and makes the
 * requests; the component turns its challenge, error and countdown into a lead, an input, a button
 * and the links that fit. A new code is asked for through `step.ask`, with the same order or with
 * the one that `otherWay` derives for the other channel.
 */
import type { OtpChallenge } from '@meradin/wire/otp';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { AuthFrame } from './AuthFrame';
import { AuthMessage } from './AuthMessage';
import { authErrorCopy } from './authErrorCopy';
import { AuthError, authCodeOf } from './authRequest';
import type { CodeOrder } from './codeRequest';
import { MessageToSend } from './MessageToSend';
import { OtpInput } from './OtpInput';
import { TextLink } from './TextLink';
import { type CodeStepOptions, useCodeStep } from './useCodeStep';

/** Proves a number or an address, for a sign-in, a sign-up or a new password. */
export function CodeStep(
  props: Omit<CodeStepOptions, 'atOnce'> & {
    /** What happens with the code. */
    submitLabel: string;
    /** What else is asked for; the button then waits for `ready`. */
    children?: ReactNode;
    /**
     * Counts as true when left out. While it is false the button is disabled, but digits can still
     * be typed.
     */
    ready?: boolean;
    /** For a number or an address without an account. */
    onRegister?: () => void;
  },
) {
  const t = useT();
  const { children, ready = true, onBack, onRegister } = props;
  // With further fields on the screen, such as a new password, a complete code mustn't be redeemed
  // by itself, as those may still be empty. So `atOnce` holds only without children.
  const step = useCodeStep({ ...props, atOnce: !children });
  const { challenge, error, countdown } = step;
  const busy = step.asking || step.proving;
  const other = otherWay(step.order, challenge);
  const mayUsePassword =
    step.order.purpose === 'login' && error instanceof AuthError && error.detail.passwordLogin;

  // Without a challenge there is neither an input nor a submit button. `send` brings both;
  // `reverse` brings the button only once the message has been seen. The input is marked as wrong
  // only while it is empty, so the mark goes with the first new digit.
  return (
    <AuthFrame
      title={t(challenge?.mode === 'reverse' ? 'otp.reverse.title' : 'otp.title')}
      lead={leadOf(challenge, step.asking, t)}
      onBack={onBack}
    >
      <View style={styles.proof}>
        {challenge?.mode === 'reverse' && challenge.wa_url && (
          <MessageToSend url={challenge.wa_url} seen={step.messageSeen} />
        )}
        {challenge?.mode === 'send' && (
          <OtpInput
            value={step.digits}
            onChange={step.type}
            error={Boolean(error) && !step.digits}
            editable={!step.proving}
            inputRef={step.input}
          />
        )}
      </View>
      {challenge && children}
      {Boolean(error) && <AuthMessage>{authErrorCopy(error, t)}</AuthMessage>}
      {challenge && (challenge.mode === 'send' || step.messageSeen) && (
        <PrimaryCta
          label={props.submitLabel}
          busy={step.proving}
          disabled={!step.submit || !ready}
          onPress={() => void step.submit?.()}
          style={styles.submit}
        />
      )}
      <View style={styles.ways}>
        {authCodeOf(error) === 'no_account' && onRegister && (
          <TextLink label={t('login.register')} onPress={onRegister} />
        )}
        {authCodeOf(error) === 'wa_unavailable' && !other && (
          <TextLink label={t('otp.useEmail')} onPress={onBack} />
        )}
        {mayUsePassword && <TextLink label={t('otp.usePassword')} onPress={onBack} />}
        {challenge?.mode !== 'reverse' && (
          <TextLink
            label={countdown.label ? t('otp.resendIn', { time: countdown.label }) : t('otp.resend')}
            disabled={busy || countdown.active}
            onPress={() => void step.ask(step.order)}
          />
        )}
        {other && (
          <TextLink
            label={t(other.channel === 'email' ? 'login.codeByEmail' : 'login.codeByWhatsApp')}
            disabled={busy}
            onPress={() => void step.ask(other)}
          />
        )}
      </View>
    </AuthFrame>
  );
}

/**
 * Claims nothing as sent before a challenge is there. After a failed first request there is no
 * lead at all, and the error message speaks alone.
 */
function leadOf(challenge: OtpChallenge | null, asking: boolean, t: Translate): string | undefined {
  if (!challenge) return asking ? t('otp.sending') : undefined;
  if (challenge.mode === 'reverse') return t('otp.reverse.lead');
  // Whoever only knows a number doesn't learn the address that belongs to it.
  if (!challenge.masked) return t('otp.sentToAccountEmail');
  return t(challenge.channel === 'email' ? 'otp.sentByEmail' : 'otp.sentByWhatsApp', {
    to: challenge.masked,
  });
}

/** The same proof through the other channel, where the server knows one. */
function otherWay(order: CodeOrder, challenge: OtpChallenge | null): CodeOrder | null {
  // Only an order with a `gate_token`, or a sign-in by phone number, may change its channel. A
  // sign-in by address without such a token gets null, and so no link.
  const mayChange = order.gate_token || (order.purpose === 'login' && order.phone);
  if (!mayChange) return null;
  // The channel that the code really took counts before the one that was asked for. An order for
  // WhatsApp that was answered by email therefore offers WhatsApp.
  const isByEmail = (challenge?.channel ?? order.channel) === 'email';
  return { ...order, channel: isByEmail ? 'whatsapp' : 'email' };
}

const styles = StyleSheet.create({
  proof: { marginTop: 24 },
  submit: { marginTop: 24 },
  ways: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 16,
    marginTop: 8,
  },
});
