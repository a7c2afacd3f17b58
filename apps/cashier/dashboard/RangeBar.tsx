/*
 * Lets somebody choose the days, by a tab or from a sheet of dates, and the outlet. The chosen
 * range isn't kept here: tabs and sheet both hand it to chooseRange, and it comes back through
 * `period`. The only state of its own is whether the sheet is open.
 */
import { MAX_DASHBOARD_DAYS } from '@meradin/domain/schedule/businessDay';
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { dayLabel } from '../kit/dates/dayLabel';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { DatesSheet } from '../reports/period/DatesSheet';
import { formatReportWindow } from '../reports/period/formatReportWindow';
import { OutletChoice } from '../reports/sales/OutletChoice';
import { chooseRange, DASHBOARD_RANGES } from './range';

interface RangeBarProps {
  period: ReportPeriod;
  today: string;
  isPhone: boolean;
}

/** Which days, and which outlet. */
export function RangeBar({ period, today, isPhone }: RangeBarProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [isChoosing, setChoosing] = useState(false);
  const { from, to } = period;
  // Undefined when the period matches none of the tabs. Then no tab is marked, and the button for
  // the dates takes the surface colour and shows them instead.
  const tab = DASHBOARD_RANGES.find((range) => range === period.preset);
  // False while a tab is chosen, as the tab already tells which days are meant. Otherwise a single
  // day, where both ends are the same, gets a day's label, and a longer span is written as a
  // window. On a wide screen with a tab chosen only the icon is left, so the spoken label always
  // carries the words.
  const dates = !tab && (from === to ? dayLabel(from, locale) : formatReportWindow(from, to, locale));
  return (
    <View style={[styles.bar, !isPhone && styles.inRow]}>
      <SegmentedTabs
        fullWidth={isPhone}
        segments={DASHBOARD_RANGES.map((id) => ({ id, label: t(`dasbor.range.${id}`) }))}
        value={tab ?? null}
        onChange={chooseRange}
      />
      <View style={styles.choices}>
        <Press
          testID="dasbor-range-custom"
          label={dates ? `${t('reports.period.more')}, ${dates}` : t('reports.period.more')}
          onPress={() => setChoosing(true)}
          style={[styles.dates, { backgroundColor: tab ? theme.chip : theme.surface }]}
        >
          <I.Calendar size={18} color={theme.textSub} />
          {(dates || isPhone) && (
            <Text numberOfLines={1} style={styles.text}>
              {dates || t('reports.period.more')}
            </Text>
          )}
        </Press>
        <OutletChoice />
      </View>
      <DatesSheet
        open={isChoosing}
        period={period}
        today={today}
        most={MAX_DASHBOARD_DAYS}
        onClose={() => setChoosing(false)}
        onChoose={(chosen) => {
          // The range is set before the sheet closes, and closing it by onClose leaves the range
          // as it was.
          chooseRange(chosen);
          setChoosing(false);
        }}
      />
    </View>
  );
}

/**
 * The button is at least 44 each way, so it stays easy to hit with the icon alone. It and its text
 * may shrink, which cuts long dates short and leaves room for the outlet beside them.
 */
const styles = StyleSheet.create({
  bar: { gap: 8 },
  inRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  choices: { flexDirection: 'row', alignItems: 'center', gap: 8, flexShrink: 1 },
  dates: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    minWidth: 44,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 14,
    flexShrink: 1,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
