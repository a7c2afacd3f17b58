import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { StyleSheet, View } from 'react-native';
import { ShrinkCard } from '../stock/ShrinkCard';
import { Definitions } from './Definitions';
import { Figures, Headline } from './Headline';
import { DayChart, HourChart } from './SalesChart';
import { BooksSection, MenuSection, MoneySection, TeamSection, TimeSection } from './SalesDetails';

interface SalesBodyProps {
  report: SalesReport;
  from: string;
  to: string;
  isNarrow: boolean;
}

/** The answers in the order of the questions; on a wide window in two columns. */
export function SalesBody({ report, from, to, isNarrow }: SalesBodyProps) {
  const isOneDay = from === to;
  const headline = (
    <Headline report={report}>
      {isOneDay ? <HourChart report={report} /> : <DayChart report={report} from={from} to={to} />}
    </Headline>
  );
  const times = !isOneDay && <TimeSection report={report} from={from} to={to} />;
  if (isNarrow) {
    return (
      <>
        {headline}
        <Figures report={report} from={from} to={to} />
        <MoneySection report={report} />
        <MenuSection report={report} />
        {times}
        <TeamSection report={report} />
        <BooksSection report={report} />
        <ShrinkCard from={from} to={to} />
        <Definitions />
      </>
    );
  }
  return (
    <>
      <View style={styles.row}>
        <View style={styles.half}>{headline}</View>
        <View style={styles.half}>
          <Figures report={report} from={from} to={to} />
        </View>
      </View>
      <View style={styles.row}>
        <View style={styles.half}>
          <MoneySection report={report} />
          {times}
          <BooksSection report={report} />
        </View>
        <View style={styles.half}>
          <MenuSection report={report} />
          <TeamSection report={report} />
          <ShrinkCard from={from} to={to} />
          <Definitions />
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  half: { flex: 1, minWidth: 0, gap: 10 },
});
