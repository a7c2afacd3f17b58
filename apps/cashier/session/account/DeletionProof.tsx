/*
 * Asks for the proof that deletion needs and passes it to the hook it is given. A password is
 * typed into that hook and confirmed from the keyboard or the sheet's button; a code runs through
 * the same code step as signing in.
 */
import { View } from 'react-native';
import { requestDeletionCode } from '../../api/session/accountDeletion';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { AuthField } from '../signin/AuthField';
import { CodeEntry } from '../signin/CodeEntry';
import { codeLead } from '../signin/codeLead';
import { loginErrorCopy } from '../signin/loginErrorCopy';
import { useCodeStep } from '../signin/useCodeStep';
import { PinStepHeading } from './PinStepHeading';
import type { useDeleteAccount } from './useDeleteAccount';

/**
 * Taken from the hook's return type, so a change there shows up here when types are checked.
 */
type Deletion = ReturnType<typeof useDeleteAccount>;

/** The password of the account that goes, or a code where it has none. */
export function DeletionProof({ deletion, by }: { deletion: Deletion; by: 'password' | 'code' }) {
  const t = useT();
  // A component of its own, so that useCodeStep runs only where a code is wanted and hooks aren't
  // called conditionally.
  if (by === 'code') return <CodeProof deletion={deletion} />;
  return (
    <View>
      <PinStepHeading
        title={t('changePin.password')}
        error={deletion.error}
        hint={t('changePin.passwordHint')}
      />
      <AuthField
        label={t('changePin.passwordLabel')}
        icon={I.Lock}
        purpose="password"
        value={deletion.password}
        onChangeText={deletion.type}
        editable={!deletion.busy}
        autoFocus
        submitBehavior="submit"
        onSubmitEditing={() => void deletion.confirm()}
      />
    </View>
  );
}

function CodeProof({ deletion }: { deletion: Deletion }) {
  const t = useT();
  const step = useCodeStep({
    order: null,
    // There is no order to pass on, so only the locale goes into the request.
    request: (_order, locale) => requestDeletionCode(locale),
    onProof: deletion.confirmWithCode,
    // What can't be undone waits for the button.
    atOnce: false,
    onBack: deletion.goBack,
  });
  // Two kinds of failure meet here: the heading shows what the deletion reports, while CodeEntry
  // words the failures of the code step.
  return (
    <View>
      <PinStepHeading
        title={t(step.challenge?.mode === 'reverse' ? 'otp.reverse.title' : 'otp.title')}
        error={deletion.error}
        hint={codeLead(step.challenge, step.asking, t)}
      />
      <CodeEntry
        step={step}
        errorText={(failure) => loginErrorCopy(failure, t)}
        submitLabel={t('account.delete.confirm')}
      />
    </View>
  );
}
