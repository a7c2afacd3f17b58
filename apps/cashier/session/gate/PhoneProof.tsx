/*
 * Runs the code step for an account's phone and, with the proof it yields, stores the PIN given as
 * a prop. useCodeStep holds the challenge and the error, and problemOf turns that error into a
 * text key and a choice of screen: the password form, a plain message, or the code entry with the
 * error in it. The password stays reachable by a link under the entry and by the step's own way
 * back.
 */
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PinStepHeading } from '../account/PinStepHeading';
import { AuthMessage } from '../signin/AuthMessage';
import { CodeEntry } from '../signin/CodeEntry';
import { codeLead } from '../signin/codeLead';
import { TextLink } from '../signin/TextLink';
import { useCodeStep } from '../signin/useCodeStep';
import { PasswordProof } from './PasswordProof';
import { askForPhoneProof, problemOf, setPinWithWhatsApp } from './pinReset';

/** Stores the new PIN as soon as the account's phone has answered. A failed try keeps the PIN for the next one. */
export function PhoneProof(props: {
  newPin: string;
  onDone: () => Promise<void>;
  onUsePassword: () => void;
}) {
  const t = useT();
  const { newPin, onDone, onUsePassword } = props;
  const step = useCodeStep({
    order: null,
    // No order belongs to this proof, so the first argument goes unused and the locale alone is
    // passed on.
    request: (_order, locale) => askForPhoneProof(locale),
    onProof: async (proof) => {
      await setPinWithWhatsApp(proof, newPin);
      await onDone();
    },
    atOnce: true,
    onBack: onUsePassword,
  });
  const { challenge, error } = step;
  const problem = error ? problemOf(error) : null;
  // The password form takes over here without asking the caller, and the reason replaces its usual
  // hint.
  if (problem?.lacksPhone) return <PasswordProof newPin={newPin} onDone={onDone} hint={t(problem.key)} />;
  // Tested against false, so having no problem at all still leads on to the code entry.
  if (problem?.retry === false) return <AuthMessage>{t(problem.key)}</AuthMessage>;
  return (
    <View>
      <PinStepHeading
        title={t(challenge?.mode === 'reverse' ? 'otp.reverse.title' : 'otp.title')}
        hint={codeLead(challenge, step.asking, t)}
      />
      <CodeEntry
        step={step}
        errorText={(failure) => t(problemOf(failure).key)}
        submitLabel={t('pinReset.save')}
        ways={<TextLink label={t('pinReset.usePassword')} disabled={step.proving} onPress={onUsePassword} />}
      />
    </View>
  );
}
