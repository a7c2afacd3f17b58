import type { HoursReport } from '@meradin/wire/hr/hours';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { dayText } from './TimeForm';

type Person = HoursReport['employees'][number];

/** "8:32" */
export const hoursShort = (minutes: number): string =>
  `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`;

/** The hours of a week: a name opens the person. Totals that still lack a day are grey. */
export function HoursTable(props: {
  days: readonly string[];
  people: readonly Person[];
  onOpen: (id: string) => void;
}) {
  const { days, people } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  if (people.length === 0) return null;
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <ScrollView horizontal contentContainerStyle={styles.wide} showsHorizontalScrollIndicator={false}>
        <View style={styles.table}>
          <View style={styles.row}>
            <Text style={[styles.name, styles.head, { color: theme.textSub }]}>{t('hr.office.hours')}</Text>
            {days.map((day) => (
              <Text key={day} numberOfLines={1} style={[styles.cell, styles.head, { color: theme.textSub }]}>
                {dayText(day, locale).split(' ').slice(0, 2).join(' ')}
              </Text>
            ))}
            <Text style={[styles.total, styles.head, { color: theme.textSub }]}>{t('hr.office.total')}</Text>
          </View>
          {people.map(({ id, name, sessions }) => {
            const total = sessions.reduce((sum, { worked_minutes }) => sum + worked_minutes, 0);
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
                  const own = sessions.filter(({ date }) => date === day);
                  const minutes = own.reduce((sum, { worked_minutes }) => sum + worked_minutes, 0);
                  const isOpen = own.some(({ open_flags }) => open_flags.length > 0);
                  return (
                    <View
                      key={day}
                      style={[styles.cellBox, isOpen && { backgroundColor: theme.tonesGold.bg }]}
                    >
                      <Text style={[styles.hours, isOpen && { color: theme.tonesGold.fg }]}>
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
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginTop: 8, borderRadius: 18, overflow: 'hidden' },
  wide: { flexGrow: 1 },
  table: { flex: 1, paddingHorizontal: 16, paddingBottom: 6 },
  row: { minHeight: 42, flexDirection: 'row', alignItems: 'center', gap: 4 },
  next: { borderTopWidth: 1 },
  head: { fontSize: 12.5, fontWeight: '600' },
  name: { flex: 1, minWidth: 120, fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  cell: { width: 52, textAlign: 'right' },
  cellBox: { width: 52, minHeight: 30, paddingHorizontal: 4, borderRadius: 8, justifyContent: 'center' },
  hours: { textAlign: 'right', fontSize: 14, fontVariant: ['tabular-nums'] },
  total: { width: 56, textAlign: 'right', fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
