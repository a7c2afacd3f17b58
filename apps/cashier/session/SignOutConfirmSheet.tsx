/*
 * Asks what shall become of unsent work and offers to discard it, to cancel or to keep it. The
 * optional callbacks double as switches: whether `onCancel` and `onKeepQueue` are given is passed
 * to `signOutSheetButtons`, whose list settles which buttons there are and in what order. `draw`
 * then turns each into a control wired to the caller's handler. The sheet holds no state of its
 * own, so opening, closing and progress are up to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { MutedText, SubText } from '../kit/text/Text';
import { type SignOutSheetButton, signOutSheetButtons, signOutSheetDismiss } from './signOutSheetButtons';

export interface SignOutConfirmSheetProps {
  open: boolean;
  /**
   * Disables every button while set, and also has a say in whether the sheet can be dismissed.
   */
  busy?: boolean;
  /** How far it has got. */
  statusText?: string | null;
  title: string;
  body: string;
  discardLabel: string;
  discardIcon: 'trash' | 'logout';
  onDiscard: () => void;
  cancelLabel?: string;
  onCancel?: () => void;
  /** The work may also stay on the device. */
  onKeepQueue?: () => void;
  /**
   * Reaches the screen only through the `hint` of the keep button.
   */
  keepQueueHint?: string;
  /**
   * Draws cancel as the primary button instead of a ghost one, and is passed on to the choice of
   * buttons.
   */
  safeFirst?: boolean;
}

/** Asks before unsent work goes. */
export function SignOutConfirmSheet({ busy = false, ...sheet }: SignOutConfirmSheetProps) {
  const t = useT();
  const cancel = sheet.onCancel !== undefined;
  const buttons = signOutSheetButtons({
    safeFirst: sheet.safeFirst,
    cancel,
    discardIcon: sheet.discardIcon,
    keepQueue: sheet.onKeepQueue !== undefined,
    keepQueueHint: sheet.keepQueueHint,
  });

  // Ids serve as React keys, so the list must not hold the same id twice.
  const draw = ({ id, icon, hint }: SignOutSheetButton) => {
    if (id === 'discard') {
      return (
        <GhostButton
          key={id}
          tone="danger"
          icon={icon === 'trash' ? I.Trash : I.Logout}
          disabled={busy}
          onPress={sheet.onDiscard}
        >
          {sheet.discardLabel}
        </GhostButton>
      );
    }
    if (id === 'keepQueue') {
      return (
        <View key={id} style={styles.withHint}>
          <PrimaryCta label={t('signOutGuard.keepQueue')} disabled={busy} onPress={sheet.onKeepQueue} />
          {hint ? <MutedText style={styles.hint}>{hint}</MutedText> : null}
        </View>
      );
    }
    // Every id other than the two above lands here, so a new kind of button needs its own branch
    // or it would be drawn as cancel.
    const label = sheet.cancelLabel ?? t('common.cancel');
    return sheet.safeFirst ? (
      <PrimaryCta key={id} label={label} disabled={busy} onPress={sheet.onCancel} />
    ) : (
      <GhostButton key={id} disabled={busy} onPress={sheet.onCancel}>
        {label}
      </GhostButton>
    );
  };

  // Dismissing the sheet counts as cancelling. When `signOutSheetDismiss` gives any other answer,
  // the sheet gets no close handler. The status line is a polite live region, so screen readers
  // tell progress without breaking into what they are saying.
  return (
    <ModalSheet
      open={sheet.open}
      onClose={signOutSheetDismiss({ busy, cancel }) === 'cancel' ? sheet.onCancel : undefined}
      title={sheet.title}
      icon={I.Cloud}
      iconTone="gold"
    >
      <View style={styles.content}>
        <SubText style={styles.body}>{sheet.body}</SubText>
        {sheet.statusText ? (
          <MutedText aria-live="polite" style={styles.hint}>
            {sheet.statusText}
          </MutedText>
        ) : null}
        {buttons.map(draw)}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12 },
  body: { fontSize: 15, lineHeight: 22, marginBottom: 4 },
  withHint: { gap: 6 },
  hint: { fontSize: 13, lineHeight: 18, textAlign: 'center' },
});
