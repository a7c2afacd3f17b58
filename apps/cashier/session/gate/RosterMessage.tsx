/*
 * Stands where the people would be and says why there are none, with a button that may help. The
 * copies table decides nearly everything by problem: icon, texts, whether to look for the server
 * first and whether to offer a sign-out. The main button retries, except for an empty roster,
 * where it opens the creation of staff.
 */
import { StyleSheet, View } from 'react-native';
import { probeNow } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I, type IconComponent } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { HandBackNotice } from './gateSlots';

/** Why there is nobody to choose. */
export type RosterProblem = 'unreachable' | 'expired' | 'offline' | 'empty' | 'handBack';

/**
 * The strings are translation keys, which go through t when rendered; the table itself holds no
 * text for the screen.
 */
interface Copy {
  icon: IconComponent;
  title: string;
  body: string;
  cta: string;
  note?: string;
  /** Looks for the server before it tries again. */
  probes?: boolean;
  /** Under the main button. */
  signOut?: string;
}

/**
 * The Record type demands an entry for each RosterProblem, so a new one won't compile until its
 * icon, texts and button are settled here.
 */
const copies: Record<RosterProblem, Copy> = {
  unreachable: {
    icon: I.CloudOff,
    title: 'login.serverUnreachable.title',
    body: 'login.serverUnreachable.body',
    cta: 'login.serverUnreachable.retry',
    probes: true,
  },
  expired: {
    icon: I.Lock,
    title: 'login.rosterUnavailable.title',
    body: 'login.rosterUnavailable.body',
    cta: 'login.rosterUnavailable.retry',
    signOut: 'login.rosterUnavailable.relogin',
  },
  offline: {
    icon: I.WifiOff,
    title: 'pin.offlineNoCache',
    body: 'pin.offlineHint',
    cta: 'pin.offlineRetry',
    note: 'pin.offlineAutoRetry',
    probes: true,
  },
  empty: {
    icon: I.Users,
    title: 'pin.emptyTenantTitle',
    body: 'pin.emptyTenantBody',
    cta: 'pin.emptyTenantCTA',
  },
  handBack: {
    icon: I.Table,
    title: '',
    body: 'meja.pin.noPin',
    cta: 'common.retry',
    probes: true,
    signOut: 'meja.pin.signInAgain',
  },
};

export function RosterMessage(props: {
  problem: RosterProblem;
  handBack: HandBackNotice | null;
  onRetry: () => void;
  onCreate: () => void;
  onSignOut: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { busy, attempt } = useAttempt();
  const { problem } = props;
  const { icon: Icon, title, body, cta, note, probes, signOut } = copies[problem];
  // The caller passes the notice whatever the problem is. Dropping it for the others keeps its
  // title and summary off an 'offline' or 'expired' message.
  const handBack = problem === 'handBack' ? props.handBack : null;

  // The attempt waits for the probe, but onRetry returns nothing to wait for, so a reload it
  // starts isn't covered by busy.
  const retry = () =>
    attempt(async () => {
      // The probe has to finish before the retry, so that the retry starts from a fresh answer
      // about the server. 'expired' has no probes flag and goes straight to onRetry.
      if (probes) await probeNow();
      props.onRetry();
    });

  return (
    <View style={styles.column}>
      <View style={[styles.icon, { backgroundColor: theme.chip }]}>
        <Icon size={28} color={theme.textSub} />
      </View>
      <Text role="heading" style={styles.title}>
        {handBack?.title ?? t(title)}
      </Text>
      {handBack && <SubText style={styles.body}>{handBack.summary}</SubText>}
      <SubText style={styles.body}>{t(body)}</SubText>
      <PrimaryCta
        label={t(busy && problem === 'offline' ? 'pin.offlineRetrying' : cta)}
        busy={busy}
        onPress={problem === 'empty' ? props.onCreate : () => void retry()}
        style={styles.button}
      />
      {signOut && (
        <GhostButton onPress={props.onSignOut} style={styles.button}>
          {t(signOut)}
        </GhostButton>
      )}
      {note && <MutedText style={styles.note}>{t(note)}</MutedText>}
    </View>
  );
}

/**
 * The column fills the height its parent leaves and centres its content. A button takes the full
 * width up to 320: in a column 400 wide the padding leaves 352 and the button stops at 320, while
 * in one of 300 it fills the remaining 252.
 */
const styles = StyleSheet.create({
  column: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  icon: { width: 64, height: 64, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  title: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 24,
    lineHeight: 32,
    textAlign: 'center',
  },
  body: { maxWidth: 420, fontSize: 15, lineHeight: 22, textAlign: 'center' },
  button: { alignSelf: 'center', width: '100%', maxWidth: 320 },
  note: { fontSize: 13, lineHeight: 18, textAlign: 'center' },
});
