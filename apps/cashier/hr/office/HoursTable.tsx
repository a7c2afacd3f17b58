/*
 * Lays out a week's hours as a table: a line for each person, a column for each day that fits, and
 * a total at the end. The width measured by `useRoom` decides how many days are drawn, while the
 * total is summed from all the person's sessions. Open flags turn a day into a question mark and
 * the total grey.
 */
import type { HoursReport } from '@meradin/wire/hr/hours';
import { StyleSheet, View } from 'react-native';
import { shortDay } from '../../booking/schedule/outletDay';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useRoom } from '../../kit/useRoom';

type Person = HoursReport['employees'][number];

/** The name, the total and the edges. */
const BESIDE_DAYS = 216;
/**
 * A cell of 52 and the gap of 4 from the styles below; change them together.
 */
const DAY_WIDTH = 56;

/** "8:32" */
export const hoursShort = (minutes: number): string =>
  `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`;

/** The hours of a week: a name opens the person. Totals that still lack a day are grey. */
export function HoursTable(props: {
  /**
   * Oldest first, since the days that don't fit are dropped from the front.
   */
  days: readonly string[];
  people: readonly Person[];
  onOpen: (id: string) => void;
}) {
  const { people } = props;
  // Room 0 gives no day columns. A width of 600 leaves 384 beside the fixed part, or 6.86 columns,
  // so the last 6 days stand; 608 fits 7. However narrow it gets, one day remains.
  const { room, place } = useRoom(0);
  // On a phone the last days stand beside the week's total; a tap on the name has them all.
  const days = room > 0 ? props.days.slice(-Math.max(1, Math.floor((room - BESIDE_DAYS) / DAY_WIDTH))) : [];
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Comes after the hooks, which React needs called in the same order on every render.
  if (people.length === 0) return null;
  return (
    <View {...place} style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <View style={styles.row}>
        <SubText style={[styles.name, styles.head]}>{t('hr.office.hours')}</SubText>
        {days.map((day) => (
          <SubText key={day} numberOfLines={1} style={[styles.cell, styles.head]}>
            {shortDay(day, locale)}
          </SubText>
        ))}
        <SubText style={[styles.total, styles.head]}>{t('hr.office.total')}</SubText>
      </View>
      {people.map(({ id, name, sessions }) => {
        // Not limited to `days`, so on a narrow screen the total can exceed the sum of the cells
        // beside it.
        const total = sessions.reduce((sum, { worked_minutes }) => sum + worked_minutes, 0);
        // One session with an open flag is enough to grey the total; its minutes are still counted
        // in.
        const lacks = sessions.some(({ open_flags }) => open_flags.length > 0);
        return (
          <Press
            key={id}
            onPress={() => props.onOpen(id)}
            style={[styles.row, styles.next, { borderColor: theme.rowRule }]}
          >
            <Text numberOfLines={1} style={styles.name}>
              {name}
            </Text>
            {days.map((day) => {
              // Several sessions on one day are added up: 240 and 272 minutes make 512, shown as
              // 8:32.
              const own = sessions.filter(({ date }) => date === day);
              const minutes = own.reduce((sum, { worked_minutes }) => sum + worked_minutes, 0);
              // Goes before the sum: a day with one session of 240 minutes and another still open
              // shows "?", not 4:00.
              const isOpen = own.some(({ open_flags }) => open_flags.length > 0);
              return (
                <View key={day} style={[styles.cellBox, isOpen && { backgroundColor: theme.tonesGold.bg }]}>
                  <Text style={[styles.hours, isOpen && [styles.open, { color: theme.tonesGold.fg }]]}>
                    {isOpen ? '?' : own.length === 0 ? '–' : hoursShort(minutes)}
                  </Text>
                </View>
              );
            })}
            <Text style={[styles.total, lacks && { color: theme.textMuted, fontWeight: '500' }]}>
              {hoursShort(total)}
            </Text>
          </Press>
        );
      })}
    </View>
  );
}

/**
 * `cell` in the head and `cellBox` in the lines need the same width, or the columns no longer line
 * up.
 */
const styles = StyleSheet.create({
  card: { marginTop: 8, paddingHorizontal: 16, paddingBottom: 6, borderRadius: 18, overflow: 'hidden' },
  row: { minHeight: 42, flexDirection: 'row', alignItems: 'center', gap: 4 },
  next: { borderTopWidth: 1 },
  head: { fontSize: 12.5, fontWeight: '600' },
  name: { flex: 1, minWidth: 120, fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  cell: { width: 52, textAlign: 'right' },
  cellBox: { width: 52, minHeight: 30, paddingHorizontal: 4, borderRadius: 8, justifyContent: 'center' },
  hours: { textAlign: 'right', fontSize: 14, fontVariant: ['tabular-nums'] },
  open: { textAlign: 'center', fontWeight: '700' },
  total: { width: 56, textAlign: 'right', fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
