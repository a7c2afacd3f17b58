/*
 * Turns the hours or days of a sales report into labelled bars and draws them with a line that
 * tells the chosen bar's sum. HourChart and DayChart each fill the gaps in their rows, add the
 * earlier period's value where there is one, and hand the bars to Chart. Chart keeps the reader's
 * choice and falls back to the bar that stands out. Both money readers prefer the received sum and
 * use an older figure where that field is missing.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { MAX_REPORT_DAYS } from '@meradin/domain/schedule/businessDay';
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { clockHm } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type Bar, BarChart } from '../cards/BarChart';
import { useShownClock } from './shownOutlet';
import { fillDays, fillHours } from './timeTables';

interface LabelledBar extends Bar {
  label: string;
}

/** A single hour would fill the whole chart with one bar. */
const FEWEST_HOURS = 8;

/**
 * Gives the first and last hour of a window of eight that begins at the earliest hour with sales,
 * counted from the start of the business day. With start 6 and sales at 23 and 1, the distances
 * are 17 and 19, the cap makes it 16, and the result is 22 and 5.
 */
function dayAround(rows: SalesReport['by_hour'], start: number): number[] {
  if (rows.length === 0) return [];
  // Hours are compared by their distance from the start, so that 1 at night comes after 23. The
  // cap of 16 keeps the window from running past the end of the business day.
  const first = Math.min(24 - FEWEST_HOURS, ...rows.map(({ hour }) => (hour - start + 24) % 24));
  return [start + first, start + first + FEWEST_HOURS - 1].map((hour) => hour % 24);
}

/** What the headline counts. Copies on the device may be older than the field. */
const moneyOfHour = ({ received, gross }: SalesReport['by_hour'][number]) => received ?? gross;
/**
 * The fallback applies only to a missing field: a day that received 0 keeps its 0 and doesn't take
 * the net figure.
 */
const moneyOfDay = ({ received, net }: SalesReport['by_day'][number]) => received ?? net;

/**
 * When the money came in, unless `sumOf` asks for another figure. Of a day that isn't over, the hours of the day before it
 * tell what is still to come.
 */
export function HourChart({
  report,
  bareHeight,
  sumOf = moneyOfHour,
}: ChartLook & {
  report: Pick<SalesReport, 'by_hour' | 'previous_period'>;
  sumOf?: typeof moneyOfHour;
}) {
  const locale = useLocale();
  const t = useT();
  // Copies on the device may be older than these.
  const earlier = new Map(report.previous_period?.by_hour?.map((row) => [row.hour, sumOf(row)]));
  // The business day begins at the cutoff, rounded down to a whole hour: 5400 seconds give hour 1.
  const start = Math.floor(useShownClock().cutoffSeconds / 3600);
  // Hours in which only the earlier period sold are passed along too, so that they can get a bar
  // of their own.
  const others = [...earlier.keys(), ...dayAround(report.by_hour, start)];
  // The end of the label wraps round, so hour 23 ends at 0 and not at 24. Without earlier hours
  // the bars carry no "before" at all, while an hour missing from an existing earlier period
  // counts as 0.
  const hours = fillHours(report.by_hour, others, start).map((row): LabelledBar => {
    const { hour } = row;
    return {
      key: String(hour),
      short: String(hour).padStart(2, '0'),
      label: `${clockHm(hour, 0, locale)}–${clockHm((hour + 1) % 24, 0, locale)}`,
      value: sumOf(row),
      ...(earlier.size > 0 && { before: earlier.get(hour) ?? 0 }),
    };
  });
  return (
    <Chart
      title={t('ops.reports.chart.perHour')}
      bars={hours}
      hasEarlier={earlier.size > 0}
      bareHeight={bareHeight}
    />
  );
}

/** Each day beside the one of the period before; of more than a quarter, the months. */
export function DayChart(
  props: ChartLook & {
    report: Pick<SalesReport, 'by_day' | 'previous_period'>;
    from: string;
    to: string;
  },
) {
  const { report, from, to } = props;
  const locale = useLocale();
  const t = useT();
  const { previous_period: earlier } = report;
  // Days without a sale have no row of their own in the report, so they are filled in first; the
  // pairing by position further down depends on it.
  const rows = fillDays(report.by_day, from, to);
  // The months return before the earlier period is read, so they are drawn without a comparison
  // and without its legend.
  if (rows.length > MAX_REPORT_DAYS) {
    // The first seven characters of a date are its year and month, as "2024-03". The set drops
    // repeats and keeps the order of the days.
    const months = [...new Set(rows.map(({ date }) => date.slice(0, 7)))];
    // A bare "2024-03" is parsed as midnight UTC on the first of the month. Formatting it in UTC
    // too keeps a device west of Greenwich from naming the month before.
    const name = (day: string, month: 'short' | 'long') =>
      new Intl.DateTimeFormat(locale, {
        month,
        timeZone: 'UTC',
        ...(month === 'long' && { year: 'numeric' }),
      }).format(new Date(day));
    // A month at the edge of the period sums only the days inside the period, not the whole
    // calendar month.
    const bars = months.map(
      (month): LabelledBar => ({
        key: month,
        short: name(month, 'short'),
        label: name(month, 'long'),
        value: addAmounts(rows.filter(({ date }) => date.startsWith(month)).map(moneyOfDay)),
      }),
    );
    return <Chart title={t('ops.reports.chart.perMonth')} bars={bars} bareHeight={props.bareHeight} />;
  }
  // The two periods are matched by position and not by date: the first day stands beside the first
  // day before, the second beside the second. Where the earlier one is shorter, the remaining days
  // get 0.
  const before = earlier ? fillDays(earlier.by_day, earlier.from, earlier.to) : [];
  // One earlier day with money above zero is enough to show the comparison; otherwise bars and
  // legend leave it out.
  const hasEarlier = before.some((row) => moneyOfDay(row) > 0);
  const days = rows.map(
    (row, index): LabelledBar => ({
      key: row.date,
      short: String(Number(row.date.slice(8))),
      label: dayLabel(row.date, locale),
      value: moneyOfDay(row),
      ...(hasEarlier && { before: before[index] ? moneyOfDay(before[index]) : 0 }),
    }),
  );
  return (
    <Chart
      title={t('ops.reports.chart.perDay')}
      bars={days}
      hasEarlier={hasEarlier}
      bareHeight={props.bareHeight}
    />
  );
}

interface ChartLook {
  /** Of bars that stand alone, below the figure that they belong to: the chosen one tells its own sum. */
  bareHeight?: number | undefined;
}

function Chart(props: ChartLook & { title: string; bars: readonly LabelledBar[]; hasEarlier?: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { title, bars } = props;
  // The choice is kept as a bar's key and not as its index, so it stays on the same hour or day
  // when the bars change around it. If the key is gone, the bar that stands out is chosen again.
  const [key, choose] = useState<string | null>(null);
  const found = bars.findIndex((bar) => bar.key === key);
  const chosen = found < 0 ? standsOut(bars) : found;
  // With no bar standing out the index is -1, the lookup gives undefined, and the text falls back
  // to a sum of zero.
  const bar = bars[chosen];
  // This return has to stay below the hooks, since React needs them called in the same order on
  // each render.
  if (bars.length === 0) return null;
  const text = bar ? `${bar.label} · ${fmtIDR(bar.value)}` : fmtIDR(0);
  const chart = (
    <BarChart
      bars={bars}
      chosen={chosen}
      onChoose={(index) => choose(bars[index]?.key ?? null)}
      label={`${title}: ${text}`}
      height={props.bareHeight}
      sum={props.bareHeight === undefined ? undefined : signed(bar?.value ?? 0)}
    />
  );
  // Title, sum line and legend are left out here, as the bars stand below a figure that already
  // says what they are; the chosen sum goes to the bars instead.
  if (props.bareHeight) return chart;
  return (
    <View style={styles.chart}>
      <View style={styles.head}>
        <Text style={styles.title}>{title}</Text>
        <SubText numberOfLines={1} style={styles.chosen}>
          {text}
        </SubText>
      </View>
      {chart}
      {props.hasEarlier && (
        <View style={styles.legend}>
          <View style={[styles.mark, { backgroundColor: theme.textMuted }]} />
          <MutedText style={styles.legendText}>{t('ops.reports.chart.earlier')}</MutedText>
        </View>
      )}
    </View>
  );
}

/** The best one; where more only went back, the one that most went back in. Before the first sale there is none. */
function standsOut(bars: readonly Bar[]): number {
  // For -5 and -20 the best is not above zero, so the lowest, -20, is taken. If all are 0 the
  // result is -1, and of equal values the first one wins.
  const values = bars.map(({ value }) => value);
  const best = Math.max(...values);
  const shown = best > 0 ? best : Math.min(...values);
  return shown === 0 ? -1 : values.indexOf(shown);
}

/** Nothing needs no figure. */
const signed = (amount: number) =>
  amount === 0 ? '' : `${amount < 0 ? '−' : ''}${fmtNum(Math.abs(amount))}`;

const styles = StyleSheet.create({
  chart: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  chosen: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  mark: { width: 16, height: 2, borderRadius: 1 },
  legendText: { fontSize: 12.5, lineHeight: 16 },
});
