/*
 * Draws the two kinds of line in the list of past shifts: a heading for a day, and a row for one
 * shift. The row sets the verdict on the drawer beside the name of whoever closed it, and below
 * them the hours and the expected cash, with the counted cash where there was a count. It holds no
 * state: a press hands the id of the shift to the parent, which says in turn which row is
 * selected.
 */
import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { drawerVerdict, type HistoryEntry } from './historyRows';
import { shiftClock } from './shiftClock';
import { useTones } from './useTones';

/** The day on which the shifts below it began. */
export function DayRow({ entry }: { entry: Extract<HistoryEntry, { kind: 'day' }> }) {
  const t = useT();
  const locale = useLocale();
  // The count and the amount come ready in the entry; nothing is added up here.
  const { day, count, received } = entry;
  return (
    <View testID={`zh-day-${day}`} style={styles.day}>
      <Text role="heading" style={styles.name}>
        {dayLabel(day, locale)}
      </Text>
      <MutedText style={styles.about}>
        {t('reports.z.dayTpl', { n: count, amount: fmtIDR(received) })}
      </MutedText>
    </View>
  );
}

/** Who had the drawer, and whether it held what it should. */
export const ShiftRow = memo(function ShiftRow(props: {
  shift: ZHistoryRow;
  selected: boolean;
  /** Where the shifts of several stand in one list. */
  showsOutlet: boolean;
  /**
   * Is given the id, so one function can serve all rows. memo compares props by identity, so a
   * function made anew at each render would have all rows drawn again.
   */
  onOpen: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const tones = useTones();
  const locale = useLocale();
  const { shift, selected } = props;
  // Words and tone come from one call, so the colour cannot contradict the text.
  const { words, tone } = drawerVerdict(shift, t);
  const expected = fmtNum(shift.expected_cash_minor);
  // A difference is asked of whoever counted.
  const { cashier_display_name: cashier, closed_by_name: closer } = shift;
  // With no closer named, the row keeps the cashier's name. Names are compared, not ids: cashier A
  // and closer B put B at the head and move A to the line below, while two people of the same name
  // count as one.
  const isOther = closer !== '' && closer !== cashier;
  // Parts that do not apply are false or empty and are filtered out when the line is written. At
  // the least it has the span from opening to closing.
  const about = [
    isOther && cashier,
    [shift.opened_at, shift.closed_at].map((at) => shiftClock(shift, at, locale)).join('–'),
    props.showsOutlet && shift.outlet_name,
  ];
  // A shift that closed automatically tells only what was expected, since there is no count to set
  // against it. Otherwise the variance picks the text: 500000 counted of 500000 expected takes
  // countedTpl, and 480000 of 500000 takes countedOfTpl.
  return (
    <Press
      testID={`zh-row-${shift.shift_id}`}
      selected={selected}
      onPress={() => props.onOpen(shift.shift_id)}
      style={[
        styles.row,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
        { borderColor: selected ? theme.chosen : theme.surface },
      ]}
    >
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.name}>
          {isOther ? t('reports.z.closedByTpl', { name: closer }) : cashier}
        </Text>
        <Text style={[styles.verdict, { color: tones[tone].fg }]}>{words}</Text>
      </View>
      <View style={styles.line}>
        <MutedText numberOfLines={1} style={styles.about}>
          {about.filter(Boolean).join(' · ')}
        </MutedText>
        <MutedText style={[styles.about, styles.cash]}>
          {shift.auto_closed
            ? t('reports.z.expectedTpl', { expected })
            : t(shift.variance_minor === 0 ? 'reports.z.countedTpl' : 'reports.z.countedOfTpl', {
                counted: fmtNum(shift.counted_cash_minor),
                expected,
              })}
        </MutedText>
      </View>
    </Press>
  );
});

/**
 * The border of a row is there even when it is not selected, in the colour of the surface, so
 * selecting one moves nothing. The verdict and the cash do not shrink; a long name or a long line
 * of hours gives way to them.
 */
const styles = StyleSheet.create({
  day: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: 12,
    paddingTop: 14,
    paddingBottom: 6,
    paddingHorizontal: 4,
  },
  row: {
    gap: 2,
    marginBottom: 6,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 16,
    borderWidth: 2,
  },
  line: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  verdict: { flexShrink: 0, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  cash: { flexShrink: 0 },
});
