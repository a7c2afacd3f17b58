/*
 * Shows the side of the clock: TimeNow with time and date, and SideList with who is in, who has
 * left and how many punches wait to be sent. SideList gets its data from the caller and reads only
 * the present attempt itself, to light up the person just taken. TimeNow keeps its own tick, so
 * the list isn't drawn again every second.
 */
import type { AttendanceToday } from '@meradin/wire/hr/attendance';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt, onOutletWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useClockIn } from './clock';

/** Who has come and who has left, and what the server doesn't know yet. */
export function SideList({ today, pending }: { today: AttendanceToday | null; pending: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { attempt } = useClockIn();
  // Only 'taken' lights up a row; once the attempt moves on to another state, the highlight goes.
  const freshId = attempt.is === 'taken' ? attempt.id : null;
  // `at` is the place in its list, not a time. Place 0 has no rule above it and is the only one
  // that can be lit, so somebody who stands in a list more than once isn't lit further down.
  const row = (id: string, name: string, time: string, key: string, at: number) => {
    const isFresh = id === freshId && at === 0;
    return (
      <View
        key={key}
        style={[
          styles.row,
          at > 0 && [styles.next, { borderColor: theme.rowRule }],
          isFresh && [styles.fresh, { backgroundColor: theme.tonesGreen.bg }],
        ]}
      >
        <Text numberOfLines={1} style={[styles.name, isFresh && { color: theme.tonesGreen.fg }]}>
          {name}
        </Text>
        <Text style={[styles.time, { color: isFresh ? theme.tonesGreen.fg : theme.textSub }]}>{time}</Text>
      </View>
    );
  };
  const head = (label: string, count: number) => (
    <SubText style={styles.head}>
      {label} <Text style={styles.count}>{count}</Text>
    </SubText>
  );
  // A time that comes out empty shows as '?', so somebody who has left without a known arrival
  // reads like '?–17:05'.
  const time = (at: string | null) => clockAt(at, locale) || '?';
  // Without today both lists and their headings stay away, but the pending line still shows. The
  // key of a row under `left` includes out_at, because one person can leave more than once in a
  // day.
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.rows}>
      {today && head(t('hr.clock.in'), today.in.length)}
      {today?.in.map(({ id, name, at }, place) => row(id, name, time(at), `in ${id}`, place))}
      {today && today.left.length > 0 && (
        <View testID="clock-left" style={styles.left}>
          {head(t('hr.clock.left'), today.left.length)}
          {today.left.map(({ id, name, in_at, out_at }, place) =>
            row(id, name, `${time(in_at)}–${time(out_at)}`, `${id} ${out_at}`, place),
          )}
        </View>
      )}
      {pending > 0 && (
        <View testID="clock-pending" style={styles.pending}>
          <I.History size={18} color={theme.tonesGold.fg} />
          <Text style={{ color: theme.tonesGold.fg }}>{t('hr.clock.pendingTpl', { n: pending })}</Text>
        </View>
      )}
    </ScrollView>
  );
}

const SECOND_MS = 1_000;

export function TimeNow({ isSmall }: { isSmall: boolean }) {
  const locale = useLocale();
  // clockNow is passed, not called, so React runs it for the first render only.
  const [now, setNow] = useState(clockNow);
  useEffect(() => {
    const tick = setInterval(() => setNow(clockNow()), SECOND_MS);
    return () => clearInterval(tick);
  }, []);
  const day = new Intl.DateTimeFormat(locale, { weekday: 'long', day: 'numeric', month: 'long' });
  // clockAt gets the plain time, while the date goes through onOutletWall first: the formatter has
  // no time zone set and would otherwise name the device's day, which can differ around midnight.
  return (
    <View style={styles.now}>
      <Text style={[styles.clock, isSmall && styles.smallClock]}>{clockAt(now, locale)}</Text>
      <SubText>{day.format(onOutletWall(now))}</SubText>
    </View>
  );
}

/**
 * The margin of -8 on `list` and the padding of 8 on `rows` cancel out. That leaves room for a lit
 * row to reach 8 further on both sides without being cut off, and its own padding keeps the name
 * in line with the others.
 */
const styles = StyleSheet.create({
  list: { flex: 1, marginHorizontal: -8 },
  rows: { paddingHorizontal: 8, paddingBottom: 8 },
  head: { marginTop: 4, fontSize: 13, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 13, fontWeight: '700' },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12 },
  next: { borderTopWidth: 1 },
  fresh: { marginHorizontal: -8, paddingHorizontal: 8, borderRadius: 12, borderTopWidth: 0 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  time: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
  left: { marginTop: 12 },
  pending: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  now: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  clock: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 42,
    lineHeight: 50,
    fontVariant: ['tabular-nums'],
  },
  smallClock: { fontSize: 26, lineHeight: 32 },
});
