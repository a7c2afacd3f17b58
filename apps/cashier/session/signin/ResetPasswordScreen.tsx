/*
 * Leads from a typed identifier to a new password, along one of two paths. An address gets a reset
 * email and the flow ends here with a notice. A number goes on to `NewPassword`, where the code
 * and the new password are sent together, and `onResetDone` then returns to the sign-in. `step`
 * picks the screen, and the identifier is parsed from `typed` on each render.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { AuthField } from './AuthField';
import { AuthFrame } from './AuthFrame';
import { AuthMessage } from './AuthMessage';
import { AuthError } from './authRequest';
import { loginErrorCopy } from './loginErrorCopy';
import { isSendable, loginIdentifierOf } from './loginIdentifier';
import { OtpVerifyScreen } from './OtpVerifyScreen';
import { requestPasswordResetOTP } from './otpRequest';
import { PASSWORD_MIN_LENGTH } from './passwordLength';
import { requestPasswordResetEmail, resetPasswordByPhone } from './passwordReset';

/** A new password: by a link for an address, by a code for a number. */
export function ResetPasswordScreen(props: {
  /**
   * Only the starting text; what is typed here does not flow back to the parent until
   * `onResetDone`.
   */
  identifier: string;
  onBack: () => void;
  /** The new password counts; it still has to be used. */
  onResetDone: (identifier: string) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const [typed, setTyped] = useState(props.identifier);
  // "emailSent" and "emailKept" differ only in the text shown, and both end the flow.
  const [step, setStep] = useState<'start' | 'emailSent' | 'emailKept' | 'code'>('start');
  const { busy, error, attempt } = useAttempt();
  // Parsed anew while typing, so the button can change between link and code. It may be empty,
  // hence the optional access below.
  const identifier = loginIdentifierOf(typed);

  const send = () =>
    attempt(async () => {
      // The button is not disabled for a bad identifier; the check happens on press and shows up
      // as an error under the field.
      if (!isSendable(identifier)) throw new AuthError('identifier_missing');
      // Nothing is sent here for a number. `NewPassword` passes `requestPasswordResetOTP` on to
      // the code screen, which does the asking.
      if (identifier.kind === 'phone') return setStep('code');
      const answer = await requestPasswordResetEmail(identifier.email, locale);
      // Earlier servers answer nothing.
      setStep(answer?.is_kept ? 'emailKept' : 'emailSent');
    });

  // The kind is checked again so that `identifier.phone` is known to exist. It cannot change
  // meanwhile, as the field for `typed` is not drawn during this step.
  if (step === 'code' && identifier?.kind === 'phone') {
    return (
      <NewPassword
        phone={identifier.phone}
        onBack={() => setStep('start')}
        onDone={() => props.onResetDone(typed)}
      />
    );
  }
  if (step === 'emailSent' || step === 'emailKept') {
    // Becomes part of the translation keys, such as `forgot.sentTitle` and `forgot.keptLead`, so
    // renaming either word means renaming the keys.
    const told = step === 'emailSent' ? 'sent' : 'kept';
    return (
      <AuthFrame title={t(`forgot.${told}Title`)} lead={t(`forgot.${told}Lead`, { email: typed.trim() })}>
        <PrimaryCta label={t('forgot.backToSignIn')} onPress={props.onBack} style={styles.submit} />
      </AuthFrame>
    );
  }
  return (
    <AuthFrame title={t('forgot.title')} lead={t('forgot.lead')} onBack={props.onBack}>
      <AuthField
        label={t('login.identifier')}
        icon={I.User}
        purpose="reference"
        autoComplete="username"
        autoFocus
        value={typed}
        onChangeText={setTyped}
        editable={!busy}
        returnKeyType="send"
        onSubmitEditing={send}
        style={styles.field}
      />
      {Boolean(error) && <AuthMessage>{loginErrorCopy(error, t)}</AuthMessage>}
      <PrimaryCta
        label={t(identifier?.kind === 'email' ? 'forgot.sendLink' : 'forgot.sendCode')}
        busy={busy}
        onPress={send}
        style={styles.submit}
      />
    </AuthFrame>
  );
}

/**
 * Shown for numbers only. The password field is passed as children, so the code screen waits for
 * `ready` and does not finish on the code alone.
 */
function NewPassword({ phone, onBack, onDone }: { phone: string; onBack: () => void; onDone: () => void }) {
  const t = useT();
  // Kept here rather than in the code screen, because `onProof` needs it together with the proof.
  const [password, setPassword] = useState('');
  return (
    <OtpVerifyScreen
      order={{ phone }}
      request={requestPasswordResetOTP}
      onProof={async (proof) => {
        // `onDone` runs only after the server has taken the new password. A rejection skips it and
        // reaches the caller of `onProof`.
        await resetPasswordByPhone(phone, proof, password);
        onDone();
      }}
      submitLabel={t('forgot.save')}
      ready={password.length >= PASSWORD_MIN_LENGTH}
      onBack={onBack}
    >
      <AuthField
        label={t('forgot.newPassword')}
        icon={I.Lock}
        purpose="newPassword"
        value={password}
        onChangeText={setPassword}
        helper={t('forgot.length', { min: PASSWORD_MIN_LENGTH })}
        style={styles.field}
      />
    </OtpVerifyScreen>
  );
}

const styles = StyleSheet.create({ field: { marginTop: 20 }, submit: { marginTop: 24 } });
