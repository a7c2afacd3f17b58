import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { AuthMessage } from './AuthMessage';
import { OtpInput } from './OtpInput';
import { TextLink } from './TextLink';
import type { useCodeStep } from './useCodeStep';
import { WhatsAppVerifyPanel } from './WhatsAppVerifyPanel';

/** The code to type or the message to send, the button that redeems it, and the way to a new one. */
export function CodeEntry<Order>(props: {
  step: ReturnType<typeof useCodeStep<Order>>;
  errorText: (error: unknown) => string;
  /** What happens with the code. */
  submitLabel: string;
  /** What else is asked for; the button then waits for `ready`. */
  children?: ReactNode;
  ready?: boolean;
  /** Other ways on, beside the one to a new code. */
  ways?: ReactNode;
  /** What to press instead, where no code can come this way. */
  instead?: { label: string; onPress: () => void } | undefined;
}) {
  const t = useT();
  const { step, ready = true, instead } = props;
  const { challenge, error, countdown } = step;
  return (
    <>
      <View style={styles.proof}>
        {challenge?.mode === 'reverse' && challenge.wa_url && (
          <WhatsAppVerifyPanel url={challenge.wa_url} seen={step.messageSeen} />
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
      {challenge && props.children}
      {Boolean(error) && <AuthMessage>{props.errorText(error)}</AuthMessage>}
      {challenge && (challenge.mode === 'send' || step.messageSeen) && (
        <PrimaryCta
          label={props.submitLabel}
          busy={step.proving}
          disabled={!step.submit || !ready}
          onPress={() => void step.submit?.()}
          style={styles.submit}
        />
      )}
      {instead && <PrimaryCta {...instead} busy={step.asking} style={styles.submit} />}
      <View style={styles.ways}>
        {challenge?.mode !== 'reverse' && !instead && (
          <TextLink
            label={countdown.label ? t('otp.resendIn', { time: countdown.label }) : t('otp.resend')}
            disabled={step.asking || step.proving || countdown.active}
            onPress={() => void step.ask(step.order)}
          />
        )}
        {props.ways}
      </View>
    </>
  );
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
