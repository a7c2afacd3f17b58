/*
 * Draws one month of a person's work, the latest day first, with its total and two arrows for
 * changing the month. It keeps no state: the arrows call onMonth, and the parent passes the new
 * month and its sessions back in. daysOfMonth sets the range for the rows and is exported so that
 * the hours can be asked for over the same days.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { addMonths } from '@meradin/domain/schedule/calendarMonths';
import type { HoursReport } from '@meradin/wire/hr/hours';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { monthName } from '../../kit/format/monthName';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useHours } from '../useHours';
import { DayRow } from './DayRow';
import { dayText } from './TimeForm';

/** Its first and its last day, or today where it still goes on. */
export function daysOfMonth(month: string, today: string): { from: string; to: string } {
  // One day before the first of the next month, so the length of the month needn't be known:
  // '2026-02' leads to '2026-03-01' and back to '2026-02-28'.
  const last = addDays(addMonths(`${month}-01`, 1), -1);
  // Dates written as year, month, day sort correctly as text. For '2026-03' on '2026-03-10' the
  // range ends on the 10th, for '2026-02' on the 28th.
  return { from: `${month}-01`, to: last < today ? last : today };
}

/**
 * Counts down with both ends included: from '2026-03-03' to '2026-03-01' it gives the 3rd, the 2nd
 * and the 1st. A range that ends before it starts gives no days.
 */
const daysDown = (to: string, from: string): string[] =>
  to < from ? [] : [to, ...daysDown(addDays(to, -1), from)];

/** What somebody has worked in a month, with its total for the wages, and the way to the months before. */
export function PersonMonth(props: {
  /** "2026-03" */
  month: string;
  today: string;
  /** Undefined until it is known. */
  sessions: HoursReport['employees'][number]['sessions'] | undefined;
  /** Of each outlet: somebody may work in two time zones. */
  clockAt: (outletId: string) => (at: string | null) => string;
  /** Undefined for the one that is open. */
  nameOf: (outletId: string) => string | undefined;
  onMonth: (month: string) => void;
  onOpen: (day: string) => void;
}) {
  const { month, today, sessions, onMonth } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const hours = useHours();
  // When to equals today the month is the current one, even on its last day, and the arrow forward
  // is disabled by that.
  const { from, to } = daysOfMonth(month, today);
  // Starts from the first of the month, a day that every month has. One back from '2026-01-01' is
  // '2025-12-01', cut to '2025-12'.
  const go = (months: number) => onMonth(addMonths(from, months).slice(0, 7));
  // Stays undefined until the sessions are known, so no total is shown yet; a month without work
  // gives 0, which is shown.
  const total = sessions?.reduce((sum, { worked_minutes }) => sum + worked_minutes, 0);
  // Counts days, not sessions: two flagged sessions on the same date are one entry in the Set.
  // While the sessions are unknown it is 0.
  const open = new Set(sessions?.filter((one) => one.open_flags.length > 0).map(({ date }) => date)).size;
  return (
    <View>
      <View style={styles.head}>
        <Press label={t('hr.people.monthBefore')} onPress={() => go(-1)} style={styles.step}>
          <I.ChevronL size={22} />
        </Press>
        <View style={styles.month}>
          <Text style={styles.name}>{monthName(month, locale, true)}</Text>
          {total !== undefined && <SubText testID="month-total">{hours(total)}</SubText>}
        </View>
        <Press
          label={t('hr.people.monthAfter')}
          disabled={to === today}
          onPress={() => go(1)}
          style={[styles.step, to === today && styles.none]}
        >
          <I.Chevron size={22} />
        </Press>
      </View>
      {open > 0 && (
        <Text style={[styles.open, { color: theme.tonesGold.fg, backgroundColor: theme.tonesGold.bg }]}>
          {t('hr.people.openDaysTpl', { n: open })}
        </Text>
      )}
      {sessions === undefined ? (
        <SkeletonRows rows={7} height={36} />
      ) : (
        daysDown(to, from).flatMap((date) => {
          // A person can have several sessions on one date, and each gets its own row.
          const own = sessions.filter((one) => one.date === date);
          // A day without work still gets one row, with null as its work, so it can be opened too.
          // The date has to be in the key because the punch ids are undefined in all of those
          // empty rows.
          return (own.length > 0 ? own : [null]).map((one) => (
            <DayRow
              key={`${date} ${one?.in_punch_id} ${one?.out_punch_id}`}
              date={dayText(date, locale)}
              work={one}
              place={one ? props.nameOf(one.outlet_id) : undefined}
              clock={props.clockAt(one?.outlet_id ?? '')}
              onPress={() => props.onOpen(date)}
            />
          ));
        })
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center' },
  step: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center' },
  none: { opacity: 0.25 },
  month: { flex: 1, alignItems: 'center' },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  open: {
    marginVertical: 6,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
    fontSize: 13.5,
    lineHeight: 18,
    fontWeight: '600',
    overflow: 'hidden',
  },
});
