/*
 * Arranges the cards of one loaded sales report and holds no state of its own. The report and the
 * chosen period come in as props, and each card takes from them what it shows. Chart, figures and
 * times are built once as elements, then placed in one column or in two, so both layouts show the
 * same cards and differ only in order. The caller decides which layout applies.
 */
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { StyleSheet, View } from 'react-native';
import { ReportCard } from '../cards/ReportCard';
import { ShrinkCard } from '../stock/ShrinkCard';
import { Definitions } from './Definitions';
import { Figures } from './Headline';
import { DayChart, HourChart } from './SalesChart';
import { BooksSection, MenuSection, MoneySection, TeamSection, TimeSection } from './SalesDetails';

interface SalesBodyProps {
  report: SalesReport;
  period: ReportPeriod;
  isNarrow: boolean;
}

/** The answers in the order of the questions; on a wide window in two columns. */
export function SalesBody({ report, period, isNarrow }: SalesBodyProps) {
  const { from, to } = period;
  // Both ends belong to the period, so equal dates mean a single day, which is drawn by the hour.
  const isOneDay = from === to;
  const chart = (
    <ReportCard testID="sales-chart">
      {isOneDay ? <HourChart report={report} /> : <DayChart report={report} from={from} to={to} />}
    </ReportCard>
  );
  const figures = <Figures report={report} period={period} />;
  // On a single day this is false, which React renders as nothing: the chart at the top already
  // shows the hours, and one day has no weekdays to compare.
  const times = !isOneDay && <TimeSection report={report} from={from} to={to} />;
  if (isNarrow) {
    return (
      <View style={styles.column}>
        {chart}
        {figures}
        <MoneySection report={report} />
        <MenuSection report={report} />
        {times}
        <TeamSection report={report} />
        <BooksSection report={report} />
        <ShrinkCard period={period} />
        <Definitions />
      </View>
    );
  }
  return (
    <View style={styles.column}>
      {chart}
      <View style={styles.row}>
        <View style={[styles.column, styles.half]}>
          {figures}
          <MoneySection report={report} />
          {times}
        </View>
        <View style={[styles.column, styles.half]}>
          <MenuSection report={report} />
          <TeamSection report={report} />
          <BooksSection report={report} />
          <ShrinkCard period={period} />
          <Definitions />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  row: { flexDirection: 'row', gap: 10 },
  half: { flex: 1, minWidth: 0 },
});
