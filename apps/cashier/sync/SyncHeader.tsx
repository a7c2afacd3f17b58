/*
 * Sums up the board in a coloured dot, a status text and a line about missing money and the last
 * sending. The lanes' counts and the connection go through statusOf, which returns the first state
 * that applies. Takings and the time of the last sending are worked out separately and shown
 * whatever the status is. On a narrow screen the title and the send button are left out.
 */
import { StyleSheet, View } from 'react-native';
import { useLastSentAt } from '../api/outbox/ids/memos';
import { getActiveTenant } from '../api/storage/activeTenant';
import { useLocale, useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { clockAt } from '../kit/format/clock';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { SendNowButton } from './SendNowButton';
import { lastSentLabel } from './sentLabels';
import type { LaneId, SyncBoard } from './syncBoard';
import { unsentTakings } from './unsentTakings';

interface SyncHeaderProps {
  board: SyncBoard;
  online: boolean;
  /**
   * Matters just while online is false: it then picks the text that blames the server and not the
   * connection.
   */
  serverDown: boolean;
  /** Of so many changes nobody knows whether they were booked. */
  uncertain: number;
  /** The phone has them elsewhere: the title above, the button at the foot. */
  narrow: boolean;
  /** Nothing else on the screen is to be pressed next. */
  isMain: boolean;
  busy: boolean;
  onSend: () => void;
}

/** At a glance: whether all is sent, since when, and how much money is missing from the reports. */
export function SyncHeader(props: SyncHeaderProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Read for the active tenant; null means that there is no time to show, and that part is
  // dropped.
  const lastSent = useLastSentAt(getActiveTenant());
  const { tone, text } = statusOf(props, t);
  // The keys must match the tones of Status, as the lookup has no fallback.
  const dot = { green: theme.tonesGreen, gold: theme.tonesGold, rose: theme.tonesRose }[tone].border;
  const takings = unsentTakings(props.board.lanes);
  const clock = (ms: number) => clockAt(ms, locale);
  // Takings of 0 give false and are filtered out below, so with nothing missing the line holds at
  // most the time of the last sending.
  const about = [
    takings > 0 && t('sync.takingsTpl', { amount: fmtIDR(takings) }),
    lastSent !== null &&
      t('sync.lastSentTpl', { time: lastSentLabel(lastSent, Date.now(), clock, t, locale) }),
  ];
  return (
    <View style={styles.header}>
      <View style={styles.texts}>
        {!props.narrow && (
          <Text role="heading" aria-level={1} style={styles.title}>
            {t('sync.title')}
          </Text>
        )}
        <View style={styles.status}>
          <View style={[styles.dot, { backgroundColor: dot }]} />
          <Text style={styles.statusText}>{text}</Text>
        </View>
        <SubText style={styles.about}>{about.filter(Boolean).join(' · ')}</SubText>
      </View>
      {!props.narrow && <SendNowButton isMain={props.isMain} busy={props.busy} onPress={props.onSend} />}
    </View>
  );
}

type Status = { tone: 'green' | 'gold' | 'rose'; text: string };

/** The worst first. */
function statusOf({ board, online, serverDown, uncertain }: SyncHeaderProps, t: Translate): Status {
  // Adds up the counts of the named lanes. A lane that isn't on the board adds nothing, so the
  // result is then 0.
  const count = (...ids: LaneId[]) =>
    board.lanes.reduce((sum, lane) => sum + (ids.includes(lane.id) ? lane.count : 0), 0);
  const counted = (key: string, n: number) => t(key, { n: fmtCount(n) });
  const rejected = count('rejected');
  // Refused entries outrank a lost connection, as a person has to settle them. The connection
  // isn't dropped, though: with 2 refused while offline, the text names the 2 and adds the offline
  // note after a dot.
  if (rejected > 0) {
    const link = online ? '' : ` · ${t(serverDown ? 'sync.pill.serverDown' : 'sync.pill.offline')}`;
    return { tone: 'rose', text: counted('sync.state.rejectedTpl', rejected) + link };
  }
  // Checked before stale and queued entries, so without a connection their numbers don't appear in
  // the status.
  if (!online) return { tone: 'gold', text: t(serverDown ? 'sync.state.serverDown' : 'sync.state.offline') };
  const stale = count('stale');
  if (stale > 0) return { tone: 'gold', text: counted('sync.state.staleTpl', stale) };
  // Both lanes count as on their way: 2 being sent and 3 waiting give one text with 5.
  const queued = count('sending', 'waiting');
  if (queued > 0) return { tone: 'gold', text: counted('sync.state.sendingTpl', queued) };
  // Reached just when the lanes counted above are empty. It keeps the dot from turning green while
  // it is unknown whether some changes were booked.
  if (uncertain > 0) return { tone: 'gold', text: counted('sync.pill.unsureTpl', uncertain) };
  return { tone: 'green', text: t('sync.state.allSent') };
}

/**
 * The status text may shrink, so a long one wraps beside the dot and doesn't push past the edge.
 * Tabular figures keep digits equally wide when amounts and times change.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  status: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  statusText: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
});
