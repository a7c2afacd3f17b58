/*
 * Sorts the employees into three groups for one business day and draws a card for each group that
 * has somebody in it. The sessions that count for today are picked per person; the last of them
 * gives the state and the times shown, while the hours are summed over all of them. Pressing a row
 * hands the employee's id to `onOpen`.
 */
import type { HoursReport } from '@meradin/wire/hr/hours';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { Monogram } from '../../kit/phone/Monogram';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useHours } from '../useHours';
import { wallClock } from './wallClock';

/** Who is here, who has left, and who hasn't come. */
export function TodayList(props: {
  people: HoursReport['employees'];
  /**
   * Compared as text with session dates and with what `dayOf` returns, so all three need the same
   * format.
   */
  today: string;
  /** The business day of a moment. */
  dayOf: (at: string) => string;
  /**
   * Minutes ahead of UTC, 420 for UTC+7. It affects the times shown, not the grouping, which rests
   * on `dayOf`.
   */
  offsetMin: number;
  onOpen: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const hours = useHours();
  const clock = wallClock(props.offsetMin, useLocale());
  // Finished work is judged by the business day of its end alone, even if it is dated today.
  // Unfinished work counts when it is dated today, or when it has a clock-in and no `forgot_out`
  // flag.
  const rows = props.people.map(({ id, name, sessions }) => {
    // Who came before midnight is here until they leave, and has left today, as the clock at the till says, too.
    const own = sessions.filter((one) =>
      one.out
        ? props.dayOf(one.out) === props.today
        : one.date === props.today || (one.in && !one.flags.includes('forgot_out')),
    );
    // Relies on sessions being in order of time: whoever left at noon and came back has an open
    // last session and is here. It is undefined when nothing counts for today, which means absent.
    const last = own.at(-1);
    // Two sessions of 240 and 180 minutes give 420, though the row shows the times of the last
    // one.
    const minutes = own.reduce((sum, { worked_minutes }) => sum + worked_minutes, 0);
    return { id, name, last, minutes, state: !last ? 'absent' : last.out ? 'left' : 'here' } as const;
  });
  // This order is the order on the screen, and each word also completes a translation key.
  return (['here', 'left', 'absent'] as const).map((state) => {
    const group = rows.filter((row) => row.state === state);
    if (group.length === 0) return null;
    return (
      <View key={state}>
        <SubText role="heading" style={styles.head}>
          {t(`hr.today.${state}`)} {group.length}
        </SubText>
        <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
          {group.map(({ id, name, last, minutes }, at) => (
            <Press
              key={id}
              onPress={() => props.onOpen(id)}
              style={[styles.row, at > 0 && [styles.next, { borderColor: theme.rowRule }]]}
            >
              <Monogram label={name} seed={id} size={36} />
              <Text numberOfLines={1} style={styles.name}>
                {name}
              </Text>
              {last && (
                <View>
                  <Text style={styles.times}>{`${clock(last.in)}–${last.out ? clock(last.out) : ''}`}</Text>
                  <SubText style={styles.sum}>{hours(minutes)}</SubText>
                </View>
              )}
            </Press>
          ))}
        </View>
      </View>
    );
  });
}

/**
 * Digits of equal width keep the times aligned from row to row; the name takes the remaining width
 * and is cut to one line.
 */
const styles = StyleSheet.create({
  head: { marginLeft: 16, marginBottom: 6, marginTop: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  card: { borderRadius: 18, marginBottom: 8 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 14 },
  next: { borderTopWidth: 1 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  times: { fontSize: 15, lineHeight: 20, textAlign: 'right', fontVariant: ['tabular-nums'] },
  sum: { fontSize: 12.5, lineHeight: 17, textAlign: 'right' },
});
