/*
 * Draws a week as seven buttons between two arrows. It keeps no state: the parent gives the week,
 * the chosen day and today, and each press hands a date back through `onPick`. Dates are plain
 * strings that start with year, month and day, so they can be compared with `===`.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { StyleSheet } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { Box } from '../kit/Box';
import { dayLabel } from '../kit/dates/dayLabel';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** The days of a week, and the way to the next. */
export function DayStrip(props: {
  /**
   * The first of the seven days. It isn't worked out from `day` here, so the two have to belong to
   * the same week for a day to be marked.
   */
  monday: string;
  day: string;
  today: string;
  onPick: (day: string) => void;
}) {
  const { monday, day, today, onPick } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // The arrows move the chosen day, not just the strip: from a Wednesday, `weeks` of 1 adds 7 days
  // and picks the next Wednesday. The parent then gives the new `monday`.
  const turn = (weeks: number, label: string) => {
    const Arrow = weeks < 0 ? I.ChevronL : I.Chevron;
    return (
      <Press label={label} onPress={() => onPick(addDays(day, weeks * 7))} style={styles.turn}>
        <Arrow size={20} color={theme.textSub} />
      </Press>
    );
  };
  return (
    <Box style={styles.strip}>
      {turn(-1, t('kelas.week.before'))}
      {Array.from({ length: 7 }, (_, at) => addDays(monday, at)).map((each) => {
        const isChosen = each === day;
        // The chosen day wins over today: its number takes the colour for a chosen ground, and
        // only a today that isn't chosen gets the brand colour.
        const ink = isChosen ? theme.onChosen : theme.text;
        // A date without a time is read as midnight UTC, so it has to be written out in UTC too.
        // In a zone west of it, local time would name the day before. The number below is cut from
        // the string and needs no zone; `Number` turns "05" into 5.
        const weekday = new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' });
        return (
          <Press
            key={each}
            label={dayLabel(each, locale)}
            selected={isChosen}
            onPress={() => onPick(each)}
            style={[styles.day, { backgroundColor: isChosen ? theme.chosen : theme.surface }]}
          >
            <Text numberOfLines={1} style={[styles.weekday, { color: isChosen ? ink : theme.textSub }]}>
              {weekday.format(new Date(each))}
            </Text>
            <Text style={[styles.number, { color: each === today && !isChosen ? theme.brandText : ink }]}>
              {Number(each.slice(8))}
            </Text>
          </Press>
        );
      })}
      {turn(1, t('kelas.week.after'))}
    </Box>
  );
}

/**
 * `flex: 1` with no minimum width gives the seven days equal shares of what the two fixed arrows
 * leave, however long a weekday is.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  turn: { width: 28, height: 52, alignItems: 'center', justifyContent: 'center' },
  day: {
    flex: 1,
    minWidth: 0,
    height: 52,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  weekday: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  number: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
