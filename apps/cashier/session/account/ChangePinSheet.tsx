/*
 * Walks through a PIN change in one sheet, with useChangePin holding the entry, the mode and the
 * request. The first step asks for the current PIN or, after the link for a forgotten one, for the
 * account's password; the later steps go through PinSteps. Once the hook reports a result,
 * DoneState takes over the sheet and closes it.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { AuthField } from '../signin/AuthField';
import { TextLink } from '../signin/TextLink';
import { DoneState } from './DoneState';
import { PinStepHeading } from './PinStepHeading';
import { PinSteps } from './PinSteps';
import { pinEntryPosition } from './pinEntry';
import { useChangePin } from './useChangePin';
import { useOwnAccount } from './useOwnAccount';

/** Changes the PIN of whoever works the till. */
export function ChangePinSheet({ onClose }: { onClose: () => void }) {
  const t = useT();
  // The PINs of employees are reset by whoever leads them.
  const canResetOwnPinWithPassword = (useOwnAccount()?.kind ?? 'tenant_user') !== 'tenant_user';
  const change = useChangePin();
  // No back function means there is no step to return to, so the left button then reads as cancel
  // and closes the sheet.
  const { mode, entry, busy, done, back } = change;
  // Only this step shows a text field and the button for going on. In the others the keypad is
  // shown and the main button saves.
  const asksPassword = mode === 'password' && entry.step === 'current';
  // The link for a forgotten PIN needs this step and an account of a kind other than tenant_user.
  // Where no account is known, the kind falls back to tenant_user and the link stays hidden.
  const asksPin = mode === 'own' && entry.step === 'current';

  // Comes after all hooks have run, as React needs the same hooks on each render. The footer is
  // dropped here, since DoneState ends the sheet by itself.
  if (done) {
    return (
      <ModalSheet onClose={onClose} title={t('changePin.title')} icon={I.Lock}>
        <DoneState done={done} onEnd={onClose} />
      </ModalSheet>
    );
  }
  // While a request runs, the sheet gets no onClose and its buttons and keys are disabled, so the
  // change can't be abandoned or altered halfway.
  return (
    <ModalSheet
      onClose={busy ? undefined : onClose}
      title={t('changePin.title')}
      icon={I.Lock}
      footer={
        <>
          <GhostButton disabled={busy} onPress={back ?? onClose} style={styles.less}>
            {t(back ? 'common.back' : 'common.cancel')}
          </GhostButton>
          {asksPassword ? (
            <PrimaryCta
              label={t('changePin.next')}
              disabled={!change.password}
              onPress={change.passwordDone}
              style={styles.more}
            />
          ) : (
            <PrimaryCta
              label={t('changePin.save')}
              disabled={!change.isReady}
              busy={busy}
              onPress={() => void change.submit()}
              style={styles.more}
            />
          )}
        </>
      }
    >
      {asksPassword ? (
        <View>
          <PinStepHeading
            position={pinEntryPosition(entry, mode)}
            title={t('changePin.password')}
            error={change.error}
            hint={t('changePin.passwordHint')}
          />
          <AuthField
            label={t('changePin.passwordLabel')}
            icon={I.Lock}
            purpose="password"
            value={change.password}
            onChangeText={change.typePassword}
            autoFocus
            submitBehavior="submit"
            onSubmitEditing={() => change.password && change.passwordDone()}
          />
        </View>
      ) : (
        <PinSteps
          entry={entry}
          mode={mode}
          error={change.error}
          disabled={busy}
          onKey={change.press}
          onEnter={() => void change.submit()}
        />
      )}
      {asksPin && canResetOwnPinWithPassword && (
        <TextLink
          label={t('changePin.forgot')}
          disabled={busy}
          onPress={() => change.begin('password')}
          style={styles.forgot}
        />
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  less: { flex: 1 },
  more: { flex: 2 },
  forgot: { alignSelf: 'center' },
});
