/*
 * Draws the sheet that holds back a sign-out which would lose something, and offers the ways on.
 * The plan, the step and `inTill` go to the helpers of signOutBlocked, which decide on the
 * buttons, on whether carts are being confirmed and on whether a PIN is asked; the component turns
 * their answers into rows and controls. It keeps no state of its own: a press leaves through one
 * of the callbacks, and the sheet changes when the caller passes another step, `busy` or
 * `statusText`.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I, type IconComponent } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BlockedSignOut } from '../signOutPlan';
import { DiscardPin } from './DiscardPin';
import {
  type BlockedButton,
  type BlockedRow,
  type BlockedStep,
  isConfirmingCarts,
  showsDiscardPin,
  signOutBlockedButtons,
  signOutBlockedRowCopy,
  signOutBlockedRows,
} from './signOutBlocked';

/**
 * Keyed by the row ids themselves, so a new kind of row doesn't compile until it has an icon here.
 */
const rowIcons: Record<BlockedRow['id'], IconComponent> = {
  unsent: I.Cloud,
  bookings: I.Calendar,
  failed: I.AlertTri,
  carts: I.ShoppingCart,
};

export interface SignOutBlockedSheetProps {
  plan: BlockedSignOut;
  step: BlockedStep;
  inTill: boolean;
  /**
   * While true, the buttons below can't start a second action and the sheet gets no `onClose`, so
   * the caller must set it back after a failure too.
   */
  busy: boolean;
  /**
   * Appears under the rows or the question about carts. It is not drawn while the PIN is asked.
   */
  statusText?: string | null;
  /** The outlet sells services: its carts are called tickets. */
  service?: boolean;
  onSyncFirst: () => void;
  /**
   * Serves both the "back" button and the closing of the sheet itself.
   */
  onBack: () => void;
  onDiscardFailed: () => void;
  onConfirmDiscard: () => void;
  /**
   * Leaves either confirmation: the one with the PIN and the one about carts.
   */
  onCancelDiscard: () => void;
  onLockPos: () => void;
  onDiscardCarts: () => void;
  onConfirmDiscardCarts: () => void;
}

/** What a sign-out would lose, and the ways out. The step is the caller's. */
export function SignOutBlockedSheet(props: SignOutBlockedSheetProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { plan, step, inTill, busy } = props;
  // The order of this list is the order on the screen. Each id is also the React key, so it must
  // not occur twice.
  const buttons = signOutBlockedButtons(plan, step, inTill);
  const asksCarts = isConfirmingCarts(plan, step, inTill);

  // Has no default branch: the switch covers the ids one by one, and a new id needs its own case
  // to be drawn.
  const draw = ({ id, n }: BlockedButton) => {
    switch (id) {
      case 'syncFirst':
        return (
          <PrimaryCta
            key={id}
            label={t(busy ? 'signOutGuard.syncing' : 'signOutGuard.syncFirst')}
            icon={I.Refresh}
            busy={busy}
            onPress={props.onSyncFirst}
          />
        );
      case 'discardFailed':
        return (
          <GhostButton key={id} tone="danger" icon={I.Trash} disabled={busy} onPress={props.onDiscardFailed}>
            {t('signOutBlocked.discardFailed', { n: n ?? 0 })}
          </GhostButton>
        );
      case 'lockPos':
        return (
          <View key={id} style={styles.withHint}>
            <GhostButton icon={I.Users} disabled={busy} onPress={props.onLockPos}>
              {t('signOutBlocked.lockPos')}
            </GhostButton>
            <MutedText style={styles.hint}>{t('signOutBlocked.lockSub')}</MutedText>
          </View>
        );
      case 'discardCarts':
        return (
          <GhostButton key={id} tone="danger" icon={I.Trash} disabled={busy} onPress={props.onDiscardCarts}>
            {t('signOutBlocked.discardCarts')}
          </GhostButton>
        );
      // Bears the same words as the `discardCarts` button, but reports through
      // `onConfirmDiscardCarts`. Mixing up the two callbacks would skip the question or ask it
      // again.
      case 'confirmDiscardCarts':
        return (
          <PrimaryCta
            key={id}
            tone="danger"
            icon={I.Trash}
            label={t('signOutBlocked.discardCarts')}
            busy={busy}
            onPress={props.onConfirmDiscardCarts}
          />
        );
      case 'cancelDiscard':
        return (
          <GhostButton key={id} disabled={busy} onPress={props.onCancelDiscard}>
            {t('signOutBlocked.confirmBack')}
          </GhostButton>
        );
      case 'back':
        // Keeps one main button on the sheet. With `syncFirst` in the list, going back is the
        // quiet choice; with, say, only `discardFailed` and `back`, going back becomes the
        // prominent one, so that discarding never is by default.
        return buttons.some((button) => button.id === 'syncFirst') ? (
          <GhostButton key={id} disabled={busy} onPress={props.onBack}>
            {t('signOutBlocked.back')}
          </GhostButton>
        ) : (
          <PrimaryCta key={id} label={t('signOutBlocked.back')} disabled={busy} onPress={props.onBack} />
        );
    }
  };

  // The PIN replaces the whole content, buttons included, so `DiscardPin` has to offer its own way
  // back through `onCancel`.
  return (
    <ModalSheet
      onClose={busy ? undefined : props.onBack}
      title={t(asksCarts ? 'signOutBlocked.confirmTitle' : 'signOutBlocked.title')}
      icon={I.AlertTri}
      iconTone="gold"
      width={480}
    >
      {showsDiscardPin(plan, step, inTill) ? (
        <DiscardPin onConfirm={props.onConfirmDiscard} onCancel={props.onCancelDiscard} busy={busy} />
      ) : (
        <View style={styles.content}>
          {asksCarts ? (
            <SubText style={styles.body}>{t('signOutBlocked.confirmBody')}</SubText>
          ) : (
            signOutBlockedRows(plan).map((row) => {
              // The wording depends on `service`, while the icon below depends on the row's id
              // alone.
              const { label, hint } = signOutBlockedRowCopy(row, t, { service: props.service });
              const Icon = rowIcons[row.id];
              return (
                <View key={row.id} style={styles.row}>
                  <Icon size={20} color={theme.textSub} />
                  <View style={styles.fill}>
                    <Text style={styles.label}>{label}</Text>
                    <MutedText style={styles.hint}>{hint}</MutedText>
                  </View>
                </View>
              );
            })
          )}
          {props.statusText && (
            <Text aria-live="polite" style={[styles.hint, { color: theme.tonesRose.fg }]}>
              {props.statusText}
            </Text>
          )}
          <View style={styles.buttons}>{buttons.map(draw)}</View>
        </View>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14 },
  body: { fontSize: 15, lineHeight: 22 },
  row: { flexDirection: 'row', gap: 12 },
  fill: { flex: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
  buttons: { gap: 8, marginTop: 6 },
  withHint: { gap: 4 },
});
