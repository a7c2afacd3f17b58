/*
 * Takes the account password as proof and sends it together with a PIN that was chosen earlier.
 * The PIN arrives as a prop and isn't shown; the typed password is held in this component's state.
 * The keyboard's submit key and the button run the same save, and onDone follows once the reset
 * has gone through.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { resetOwnCashierPinWithPassword } from '../../api/session/ownPin';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { PinStepHeading } from '../account/PinStepHeading';
import { AuthField } from '../signin/AuthField';

/** For accounts whose phone can't answer, or that have none. */
export function PasswordProof(props: { newPin: string; onDone: () => Promise<void>; hint?: string }) {
  const t = useT();
  const { newPin, onDone, hint = t('changePin.passwordHint') } = props;
  const [password, setPassword] = useState('');
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'pinReset.err.onlineOnly' });
  const save = () =>
    attempt(async () => {
      // The button is disabled while the field is empty, but the keyboard's submit key still gets
      // here, so the check has to stand in save too.
      if (!password) return;
      await resetOwnCashierPinWithPassword(password, newPin);
      // A rejected reset leaves the function before this line, so the caller never goes on with a
      // PIN that wasn't stored.
      await onDone();
    });
  return (
    <View>
      <PinStepHeading title={t('changePin.password')} error={problem} hint={hint} />
      <AuthField
        label={t('changePin.passwordLabel')}
        icon={I.Lock}
        purpose="password"
        value={password}
        onChangeText={(text) => {
          setPassword(text);
          // The message belongs to the password that was refused, so the first change takes it
          // down.
          setError(null);
        }}
        editable={!busy}
        autoFocus
        submitBehavior="submit"
        onSubmitEditing={() => void save()}
      />
      <PrimaryCta
        label={t('pinReset.save')}
        disabled={!password}
        busy={busy}
        onPress={() => void save()}
        style={styles.main}
      />
    </View>
  );
}

const styles = StyleSheet.create({ main: { marginTop: 16 } });
