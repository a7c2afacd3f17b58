/*
 * Shows a sales report as a whole screen: tools on top, then the loaded figures, a skeleton or an
 * empty text, with an export sheet over it. The outlet's clock gives today's business date, which
 * resolves the chosen period, and period and outlet together drive the request. Body arranges the
 * cards for a phone or for a wide window and gets the loaded report by props. ComparedWith says in
 * words which earlier days the comparisons refer to.
 */
import { businessToday, outletClock } from '@meradin/domain';
import type { SalesReport } from '@meradin/wire/salesReports';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { fetchSalesReport } from '../../api/salesReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { outletClockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { Skeleton } from '../../kit/load/Skeleton';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useTillOutlet } from '../../till/useTillOutlet';
import { ReportCard } from '../cards/ReportCard';
import { ExportSheet } from '../export/ExportSheet';
import { useReport } from '../load/useReport';
import { choosePeriod, useChosenPeriod } from '../period/chosenPeriod';
import { dayLabel } from '../period/dayLabel';
import { formatReportWindow } from '../period/formatReportWindow';
import { PeriodBar } from '../period/PeriodBar';
import { Definitions } from './Definitions';
import { Figures, Headline } from './Headline';
import { OutletChoice, useReportOutlet } from './OutletChoice';
import { DayChart, HourChart } from './SalesChart';
import { Books, Categories, Payments, People, TopItems, Weekdays } from './SalesDetails';

/** What was sold within some days, by what it was paid, and what sold best. */
export function SalesReportView() {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  // Opened by the export button and closed by the sheet itself; the sheet stays mounted in
  // between.
  const [isExporting, setExporting] = useState(false);
  // Date and times must follow the outlet and not the device. The same clock gives the business
  // date here and the offset for the time of day in ComparedWith.
  const clock = outletClock(useTillOutlet());
  const today = businessToday(Date.now(), clock);
  // A choice such as "yesterday" only means something beside a date, so today has to be known
  // before the period.
  const period = useChosenPeriod(today);
  const outletId = useReportOutlet();
  // Request and export share these parameters, so an exported file covers the days and the outlet
  // on the screen.
  const params = { from: period.from, to: period.to, outletId };
  const { data, savedAt, state, refresh } = useReport({
    id: 'salesReport',
    params,
    needs: 'report.sales.view',
    fetch: () => fetchSalesReport(params),
    // A refund or a void is enough for a report worth showing, even when nothing was sold in the
    // period.
    isEmpty: ({ summary }: SalesReport) =>
      summary.transactions_count + summary.refund_count + summary.void_count === 0,
  });
  // Built once and placed by the kind of device: beside the outlet choice on a wide window, below
  // the report on a phone.
  const exporting = (
    <GhostButton icon={I.Upload} onPress={() => setExporting(true)}>
      {t('reports.export.action')}
    </GhostButton>
  );
  // The tools stand outside the load frame, so period and outlet can still be changed while the
  // report is loading, empty or failed. The export sheet gets the report only in the state "data"
  // and null otherwise.
  return (
    <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
      <ScrollView contentContainerStyle={[styles.page, isPhone && styles.narrow]}>
        <View style={[styles.tools, !isPhone && styles.inRow]}>
          <PeriodBar period={period} today={today} isNarrow={isPhone} />
          <View style={styles.actions}>
            <OutletChoice />
            {!isPhone && exporting}
          </View>
        </View>
        <LoadFrame
          testID="report-salesReport"
          state={state}
          savedAt={savedAt}
          onRetry={refresh}
          skeleton={<Waiting />}
          empty={<Empty isToday={period.from === today} />}
        >
          {data && (
            <Body
              report={data}
              from={period.from}
              to={period.to}
              offsetMin={clock.utcOffsetMin}
              isNarrow={isPhone}
            />
          )}
        </LoadFrame>
        {isPhone && exporting}
      </ScrollView>
      <ExportSheet
        open={isExporting}
        onClose={() => setExporting(false)}
        params={params}
        report={state.kind === 'data' ? data : null}
      />
    </View>
  );
}

/**
 * Both dates belong to the period, so from equals to for a single day. The offset is in minutes
 * from UTC and is only passed on to ComparedWith.
 */
interface BodyProps {
  report: SalesReport;
  from: string;
  to: string;
  offsetMin: number;
  isNarrow: boolean;
}

function Body({ report, from, to, offsetMin, isNarrow }: BodyProps) {
  // Decides two things: whether the headline holds hours or days, and whether the cards on times
  // appear at all.
  const isOneDay = from === to;
  const headline = (
    <Headline report={report}>
      {isOneDay ? <HourChart report={report} /> : <DayChart report={report} from={from} to={to} />}
    </Headline>
  );
  // Kept as one element because both layouts use it, in different places.
  const goods = (
    <>
      <TopItems report={report} />
      <Categories report={report} />
    </>
  );
  // Left out on a single day, whose hours are already in the headline. Over several days the hours
  // get a card of their own, as the headline then shows days.
  const times = !isOneDay && (
    <>
      <ReportCard>
        <HourChart report={report} />
      </ReportCard>
      <Weekdays report={report} from={from} to={to} />
    </>
  );
  // On a phone the order follows the column from top to bottom. In a wide window headline and
  // figures share the first row, and the other cards are split between two halves that each grow
  // on their own.
  return (
    <View style={styles.body}>
      <ComparedWith report={report} offsetMin={offsetMin} />
      {isNarrow ? (
        <>
          {headline}
          <Figures report={report} />
          <Payments report={report} />
          {goods}
          {times}
          <People report={report} />
          <Books report={report} />
          <Definitions />
        </>
      ) : (
        <>
          <View style={styles.row}>
            <View style={styles.half}>{headline}</View>
            <View style={styles.half}>
              <Figures report={report} />
            </View>
          </View>
          <View style={styles.row}>
            <View style={styles.half}>
              <Payments report={report} />
              {times}
              <Books report={report} />
            </View>
            <View style={styles.half}>
              {goods}
              <People report={report} />
              <Definitions />
            </View>
          </View>
        </>
      )}
    </View>
  );
}

/** Which days the arrows beside the figures speak of. */
function ComparedWith({ report, offsetMin }: { report: SalesReport; offsetMin: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  // The check below covers two cases at once: no earlier period, and one without a single
  // transaction. In neither is there anything to compare with.
  const earlier = report.previous_period;
  if (!earlier?.summary.transactions_count) return null;
  // "until" is set when the earlier days are counted only up to a certain moment. It is a date
  // string, parsed to milliseconds and shown as a time of day at the outlet.
  const { from, to, until } = earlier;
  // A single earlier day is named as a day, several as a range.
  const period = from === to ? dayLabel(from, locale) : formatReportWindow(from, to, locale);
  return (
    <Text style={[styles.compared, { color: theme.textMuted }]}>
      {until
        ? t('reports.comparedUntilTpl', {
            period,
            time: outletClockAt(Date.parse(until), offsetMin, locale),
          })
        : t('reports.comparedTpl', { period })}
    </Text>
  );
}

/**
 * Yesterday is offered only when the period begins today, as a day that has just begun may well
 * have no sales yet. For older periods the text stands alone.
 */
function Empty({ isToday }: { isToday: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.empty}>
      <I.Chart size={28} color={theme.textMuted} />
      <Text style={[styles.emptyText, { color: theme.textSub }]}>{t('ops.reports.empty')}</Text>
      {isToday && (
        <GhostButton onPress={() => choosePeriod('yesterday')}>{t('reports.seeYesterday')}</GhostButton>
      )}
    </View>
  );
}

/**
 * Uses the same body style as the loaded report, so the gaps between the cards don't jump when the
 * figures arrive.
 */
const Waiting = () => (
  <View style={styles.body}>
    <ReportCard>
      <Skeleton width="30%" height={16} />
      <Skeleton width="55%" height={40} />
      <Skeleton width="70%" height={16} />
    </ReportCard>
    <ReportCard>
      <Skeleton width="25%" height={16} />
      <Skeleton width="90%" height={16} />
      <Skeleton width="80%" height={16} />
    </ReportCard>
  </View>
);

/**
 * The tray hides its overflow so that scrolled content is cut off at the rounded corners. The page
 * stops growing at 1200 and is centred from there on.
 */
const styles = StyleSheet.create({
  tray: { flex: 1, minHeight: 0, borderTopLeftRadius: 22, borderTopRightRadius: 22, overflow: 'hidden' },
  page: { width: '100%', maxWidth: 1200, alignSelf: 'center', padding: 16, paddingBottom: 32, gap: 8 },
  narrow: { paddingHorizontal: 12 },
  tools: { gap: 4 },
  inRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  actions: { flexDirection: 'row', gap: 8 },
  body: { gap: 10 },
  row: { flexDirection: 'row', gap: 10 },
  half: { flex: 1, minWidth: 0, gap: 10 },
  compared: { fontSize: 13, lineHeight: 18, paddingHorizontal: 4 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 64 },
  emptyText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
