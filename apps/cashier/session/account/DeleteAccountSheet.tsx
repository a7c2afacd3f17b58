/*
 * Leads through deletion in two steps: reading what goes and ticking the agreement, then proving
 * ownership. useDeleteAccount holds the step, the tick, the password and the request, while the
 * preview loaded by DeletionDisclosure is kept here. That preview also decides whether the proof
 * is a password or a code.
 */
import type { DeletionPreview } from '@meradin/wire/session/accountDeletion';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { DeletionDisclosure } from './DeletionDisclosure';
import { DeletionProof } from './DeletionProof';
import { useDeleteAccount } from './useDeleteAccount';

/** Deletes the account of whoever works the till, once they have read what that means and proven that it is theirs. */
export function DeleteAccountSheet(props: {
  onClose: () => void;
  /** The server has deleted it. */
  onDeleted: () => Promise<void>;
}) {
  const t = useT();
  // The hook is given onDeleted, so a password and a code both end in the same callback.
  const deletion = useDeleteAccount(props.onDeleted);
  const { step, error, busy } = deletion;
  // Kept above the two steps, because DeletionDisclosure is unmounted during the proof. Coming
  // back therefore shows the same preview without loading it again.
  const [preview, setPreview] = useState<DeletionPreview | null>(null);
  const asksProof = step === 'proof';
  // Everything but 'code' means the password, even a preview that hasn't loaded. That case isn't
  // reached, as the main button stays disabled until there is a preview.
  const by = preview?.proof === 'code' ? 'code' : 'password';
  // The main button is disabled without a preview, but merely inactive without a tick or password:
  // a press still arrives and can be answered with a message. For a code it is left out, because
  // CodeEntry brings its own button. Closing is blocked while busy.
  return (
    <ModalSheet
      onClose={busy ? undefined : props.onClose}
      title={t('account.delete.title')}
      icon={I.Trash}
      iconTone="rose"
      width={480}
      footer={
        <>
          <GhostButton
            disabled={busy}
            onPress={asksProof ? deletion.goBack : props.onClose}
            style={styles.less}
          >
            {t(asksProof ? 'common.back' : 'common.cancel')}
          </GhostButton>
          {!(asksProof && by === 'code') && (
            <PrimaryCta
              tone="danger"
              label={t(asksProof ? 'account.delete.confirm' : 'account.delete.next')}
              busy={busy}
              disabled={!preview}
              inactive={asksProof ? !deletion.password : !deletion.agreed}
              onPress={asksProof ? () => void deletion.confirm() : deletion.goOn}
              style={styles.more}
            />
          )}
        </>
      }
    >
      {asksProof ? (
        <DeletionProof deletion={deletion} by={by} />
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

/**
 * The tick itself is held by useDeleteAccount; this only draws it. The same text is the checkbox's
 * accessible name and its visible line.
 */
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

/**
 * Errors of the reading step appear here; those of the proof step are shown by DeletionProof in
 * its heading.
 */
function Problem({ children }: { children: string }) {
  return <ProblemText style={styles.problem}>{children}</ProblemText>;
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
