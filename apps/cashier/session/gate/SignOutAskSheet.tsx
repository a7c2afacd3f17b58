/*
 * Asks before a sign-out, and leaves the work and the busy state to the caller. Its left button
 * either cancels or, where the caller offers it, hands over to another member of staff. The body
 * also carries the offline note, which shows itself when it applies.
 */
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OfflineSignOutNote } from './OfflineSignOutNote';

/** Before a sign-out that loses nothing. Whoever only hands the till over can do that instead. */
export function SignOutAskSheet(props: {
  open: boolean;
  busy: boolean;
  onCancel: () => void;
  onConfirm: () => void;
  /**
   * When given, it replaces the cancel button and adds the hint below; the way to cancel is then
   * the sheet's own onClose.
   */
  onSwitchStaff?: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // While busy the sheet gets no onClose and the left button is disabled, so neither can call the
  // caller back in the middle of a sign-out.
  const { busy, onCancel, onSwitchStaff } = props;
  return (
    <ModalSheet
      open={props.open}
      onClose={busy ? undefined : onCancel}
      title={t('signOutAsk.title')}
      icon={I.Logout}
      width={440}
      footer={
        <>
          <GhostButton
            icon={onSwitchStaff && I.Users}
            disabled={busy}
            onPress={onSwitchStaff ?? onCancel}
            style={fill}
          >
            {t(onSwitchStaff ? 'signOutAsk.switchStaff' : 'common.cancel')}
          </GhostButton>
          <PrimaryCta
            tone="danger"
            label={t('signOutAsk.confirm')}
            icon={I.Logout}
            busy={busy}
            onPress={props.onConfirm}
            style={fill}
          />
        </>
      }
    >
      <Text style={[body, { color: theme.textSub }]}>{t('signOutAsk.body')}</Text>
      <OfflineSignOutNote />
      {onSwitchStaff && <Text style={[body, { color: theme.textMuted }]}>{t('signOutAsk.hint')}</Text>}
    </ModalSheet>
  );
}

/**
 * Gives the two footer buttons equal shares of the width, however long their labels are.
 */
const fill = { flex: 1 } as const;
const body = { fontSize: 15, lineHeight: 22 } as const;
