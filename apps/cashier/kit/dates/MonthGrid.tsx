/*
 * Shows one month as rows of seven days and reports the day that is pressed. Days are 'YYYY-MM-DD'
 * strings throughout, so they can be compared as text, and they are turned into dates only for
 * weekdays and labels. The component keeps just the month in view; the chosen range belongs to the
 * caller, who decides in `onPick` what a press does to `from` and `to`.
 */
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { IconButton } from '../controls/IconButton';
import { I } from '../icons/I';
import { Press } from '../Press';
import { MutedText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { dayLabel } from './dayLabel';

/**
 * '2027-12-23' becomes '2027-12-01'.
 */
const firstOf = (day: string) => `${day.slice(0, 7)}-01`;
const WEEK = [0, 1, 2, 3, 4, 5, 6];
/** 5 January 1970 was a Monday. */
const MONDAY = '1970-01-05';

/** A month of days, Monday first, with the chosen ones marked; while none is, `from` and `to` are empty. */
export function MonthGrid(props: {
  from: string;
  to: string;
  /** Days before it can't be picked. */
  earliest?: string;
  /** Nor those after it. */
  today: string;
  onPick: (day: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { from, to, earliest = '', today } = props;
  // Opens on the month of the range's end, else of the earliest day, else of today; `||` is needed
  // because an unset day is an empty string. This is read at the first render only, so a later
  // change of `to` does not turn the page.
  const [first, setFirst] = useState(firstOf(to || earliest || today));
  // 31 days after the first of a month lies in the following month whatever the length: 1 January
  // leads to 1 February, 1 February to 3 or 4 March, and `firstOf` goes back to the 1st.
  const next = firstOf(addDays(first, 31));
  // getUTCDay counts from Sunday as 0, and the shift makes Monday 0: a month that begins on a
  // Wednesday (3) gets 2 blanks, one that begins on a Sunday (0) gets 6.
  const blanks = (new Date(first).getUTCDay() + 6) % 7;
  const cells = [
    ...Array.from({ length: blanks }, () => null),
    ...Array.from({ length: daysBetween(first, next) - 1 }, (_, at) => addDays(first, at)),
  ];
  const weeks = Array.from({ length: Math.ceil(cells.length / 7) }, (_, at) =>
    cells.slice(at * 7, at * 7 + 7),
  );
  // A bare date is parsed as midnight UTC, so it must be formatted in UTC too; in a zone west of
  // it the day before would appear.
  const text = (day: string, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' }).format(new Date(day));

  return (
    <View>
      <View style={styles.head}>
        <IconButton
          icon={I.ChevronL}
          label={t('reports.period.earlier')}
          onPress={() => setFirst(firstOf(addDays(first, -1)))}
        />
        <Text role="heading" style={styles.month}>
          {text(first, { month: 'long', year: 'numeric' })}
        </Text>
        <IconButton
          icon={I.Chevron}
          label={t('reports.period.later')}
          disabled={next > today}
          onPress={() => setFirst(next)}
          style={next > today && styles.off}
        />
      </View>
      <View style={styles.week}>
        {WEEK.map((at) => (
          <MutedText key={at} style={styles.weekday}>
            {text(addDays(MONDAY, at), { weekday: 'short' })}
          </MutedText>
        ))}
      </View>
      {weeks.map((week, row) => (
        <View key={`${first}${String(row)}`} style={styles.week}>
          {WEEK.map((at) => {
            const day = week[at];
            // Covers the null blanks before the 1st as well as the places missing from a short
            // last week, and keeps the columns aligned.
            if (!day) return <View key={at} style={styles.day} />;
            const isEnd = day === from || day === to;
            // With an empty range this is false for each day, since no text sorts before ''. The
            // ends are left out: from the 10th to the 12th only the 11th is within.
            const isWithin = day > from && day < to;
            // An empty `earliest` rules nothing out.
            const isOff = day < earliest || day > today;
            return (
              <Press
                key={at}
                label={dayLabel(day, locale)}
                selected={isEnd || isWithin}
                disabled={isOff}
                onPress={() => props.onPick(day)}
                style={[
                  styles.day,
                  isWithin && { backgroundColor: theme.chip },
                  isEnd && { backgroundColor: theme.chosen },
                  isOff && styles.off,
                ]}
              >
                <Text style={[styles.number, isEnd && { color: theme.onChosen }]}>
                  {Number(day.slice(8))}
                </Text>
              </Press>
            );
          })}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  off: { opacity: 0.3 },
  month: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  week: { flexDirection: 'row', gap: 2, marginBottom: 2 },
  weekday: { flex: 1, fontSize: 12, lineHeight: 20, fontWeight: '600', textAlign: 'center' },
  day: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 12 },
  number: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
