import type { DeletionPreview } from '@meradin/wire/session/accountDeletion';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { DeletionDisclosure } from './DeletionDisclosure';
import { PinPad, PinStepHeading } from './PinSteps';
import { isFull } from './pinEntry';
import { useDeleteAccount } from './useDeleteAccount';

/** Deletes the account of whoever works the till, once they have read what that means and shown their PIN. */
export function DeleteAccountSheet(props: {
  onClose: () => void;
  /** The server has deleted it. */
  onDeleted: () => Promise<void>;
}) {
  const t = useT();
  const deletion = useDeleteAccount(props.onDeleted);
  const { step, error, busy } = deletion;
  const [preview, setPreview] = useState<DeletionPreview | null>(null);
  const asksPin = step === 'pin';
  return (
    <ModalSheet
      open
      onClose={busy ? undefined : props.onClose}
      title={t('account.delete.title')}
      icon={I.Trash}
      iconTone="rose"
      width={480}
      footer={
        <>
          <GhostButton
            disabled={busy}
            onPress={asksPin ? deletion.goBack : props.onClose}
            style={styles.less}
          >
            {t(asksPin ? 'common.back' : 'common.cancel')}
          </GhostButton>
          <PrimaryCta
            tone="danger"
            label={t(asksPin ? 'account.delete.confirm' : 'account.delete.next')}
            busy={busy}
            disabled={!preview}
            inactive={asksPin ? !isFull(deletion.pin) : !deletion.agreed}
            onPress={asksPin ? () => void deletion.confirm() : deletion.goOn}
            style={styles.more}
          />
        </>
      }
    >
      {asksPin ? (
        <>
          <PinStepHeading title={t('account.delete.pin')} error={error} hint={t('changePin.passwordHint')} />
          <PinPad
            digits={deletion.pin}
            wrong={Boolean(error) && !deletion.pin}
            disabled={busy}
            onKey={deletion.press}
            onEnter={() => void deletion.confirm()}
          />
        </>
      ) : (
        <View style={styles.read}>
          <DeletionDisclosure preview={preview} onLoaded={setPreview} />
          {preview && <Agreement agreed={deletion.agreed} onPress={deletion.agree} />}
          {error && <Problem>{error}</Problem>}
        </View>
      )}
    </ModalSheet>
  );
}

function Agreement({ agreed, onPress }: { agreed: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const label = t('account.delete.agree');
  return (
    <Press role="checkbox" label={label} checked={agreed} onPress={onPress} style={styles.agreement}>
      <View
        style={[
          styles.box,
          { borderColor: agreed ? theme.text : theme.chipBorder },
          agreed && { backgroundColor: theme.text },
        ]}
      >
        {agreed && <I.Check size={18} strokeWidth={3} color={theme.surface} />}
      </View>
      <Text style={styles.agree}>{label}</Text>
    </Press>
  );
}

function Problem({ children }: { children: string }) {
  const { tonesRose } = useThemeOnly();
  return (
    <Text role="alert" style={[styles.problem, { color: tonesRose.fg }]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  less: { flex: 1 },
  more: { flex: 2 },
  read: { gap: 12 },
  agreement: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  box: {
    width: 28,
    height: 28,
    borderRadius: 9,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  agree: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  problem: { fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
