/*
 * Lets somebody choose the day to look at, as segmented tabs on wide screens and as a row of chips
 * on a phone, with a calendar button for other dates after them. The tabs are worked out from
 * today, the chosen date and the loaded bookings, so both layouts show the same labels and notes.
 * A press goes to the schedule store through showDate, and the calendar opens through openMonth.
 */
import { serviceBookingDayWindow } from '@meradin/domain/booking/dayWindow';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { IconButton } from '../../kit/controls/IconButton';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { shortDay } from './outletDay';
import { openMonth, showDate, useSchedule } from './scheduleStore';

interface DateTab {
  date: string;
  label: string;
  note: string;
}

/** Today and the days after it, each with how many come; another chosen day stands first. */
function useDateTabs(
  day: ShownDay | undefined,
  { date, today, shown }: { date: string; today: string; shown: number },
) {
  const t = useT();
  const locale = useLocale();
  // Today is the first of them: with shown at 5 they run from today to four days ahead.
  const near = Array.from({ length: shown }, (_, ahead) => addDays(today, ahead));
  // Counted once per loaded day object, not on every drawing. Cancelled bookings are left out, and
  // a date without bookings has no entry, which reads as 0 below.
  const expected = useMemo(() => {
    const counts = new Map<string, number>();
    if (!day) return counts;
    for (const { starts_at, status } of day.bookings) {
      const each = openDayAt(day, Date.parse(starts_at));
      if (status !== 'cancelled') counts.set(each, (counts.get(each) ?? 0) + 1);
    }
    return counts;
  }, [day]);
  // The number of tabs stays the same when a date outside the row is chosen, because the last near
  // day gives up its place. With five shown from the 10th, choosing the 20th gives 20, 10, 11, 12,
  // 13; an earlier date would stand first as well.
  const dates = near.includes(date) ? near : [date, ...near.slice(0, -1)];
  return dates.map((each): DateTab => {
    // Dates are compared as text, which follows the calendar only while they are written year
    // first and with fixed widths. Both ends belong to the loaded range.
    const isKnown = day && day.from <= each && each <= day.to;
    const count = expected.get(each) ?? 0;
    const isClosed = isKnown && !serviceBookingDayWindow(each, day.hours.days, day.hours.fallback);
    // A date outside the loaded range gets no note, so that unknown isn't read as nobody. A closed
    // day that still has bookings shows their number rather than the word for closed, and an open
    // day without any shows 0.
    return {
      date: each,
      label: each === today ? t('booking.create.today') : shortDay(each, locale),
      note: !isKnown ? '' : isClosed && count === 0 ? t('booking.board.closed') : String(count),
    };
  });
}

export const DateTabs = memo(function DateTabs(props: {
  day: ShownDay | undefined;
  date: string;
  today: string;
  isPhone: boolean;
  /** They stand on a page instead of above the day. */
  onPaper?: boolean;
  /**
   * How many tabs there are, not how many bookings.
   */
  count: number;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { paper } = useSchedule();
  const { day, date, today, isPhone } = props;
  const chip = props.onPaper ? theme.chip : theme.surface;
  const tabs = useDateTabs(day, { date, today, shown: props.count });
  // Today is handed to the store as null, any other day as its date.
  const show = (next: string) => showDate(next === today ? null : next);
  // Made once for both layouts; on a phone it takes the colour of the chips it stands among.
  const month = (
    <IconButton
      icon={I.Calendar}
      testID="bk-month"
      label={t('booking.board.otherDay')}
      selected={paper.kind === 'month'}
      onPress={openMonth}
      style={[styles.month, { backgroundColor: isPhone ? chip : theme.chip }]}
    />
  );
  if (!isPhone) {
    return (
      <View style={styles.bar}>
        <SegmentedTabs
          value={date}
          onChange={show}
          segments={tabs.map(({ date: id, label, note }) => ({ id, label, note, testID: `bk-day-${id}` }))}
        />
        {month}
      </View>
    );
  }
  // The inset of 16 and the negative margin of 16 in styles.chips belong together: change one with
  // the other.
  return (
    <ChipRow inset={16} style={styles.chips}>
      {tabs.map(({ date: id, label, note }) => {
        const isChosen = id === date;
        return (
          <Press
            key={id}
            selected={isChosen}
            testID={`bk-day-${id}`}
            onPress={() => show(id)}
            style={[styles.chip, { backgroundColor: isChosen ? theme.chosen : chip }]}
          >
            <Text style={[styles.label, isChosen && { color: theme.onChosen }]}>{label}</Text>
            {note !== '' && (
              <Text style={[styles.note, { color: isChosen ? theme.onChosen : theme.textMuted }]}>
                {note}
              </Text>
            )}
          </Press>
        );
      })}
      {month}
    </ChipRow>
  );
});

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  month: { borderRadius: 14 },
  chips: { marginHorizontal: -16 },
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
