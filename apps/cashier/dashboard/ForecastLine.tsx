import { daysBetween } from '@meradin/domain/schedule/businessDay';
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { SalesForecast } from '@meradin/wire/reports/salesForecast';
import { StyleSheet, View } from 'react-native';
import { fetchSalesForecast } from '../api/reports/salesForecast';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { SubText } from '../kit/text/Text';
import { useReport } from '../reports/load/useReport';
import { expectedIn } from './expectedIn';

interface ForecastLineProps {
  range: ReportPeriod['preset'];
  today: string;
  /** The last day that counts. */
  until: string;
  /** Every outlet when missing. */
  outletId: string | undefined;
  /** What has come in by now, and how much of it today. */
  received: number;
  receivedToday: number;
  follows: unknown;
}

const isEmpty = () => false;

/** What the day, week or month is likely to come to; nothing once it has got there. */
export function ForecastLine(props: ForecastLineProps) {
  const { range, today, until, outletId, received, follows } = props;
  const t = useT();
  const { data } = useReport<SalesForecast>({
    id: 'forecast',
    params: { outletId, today, until },
    isEmpty,
    follows,
    fetch: () => fetchSalesForecast(outletId, daysBetween(today, until)),
  });
  const expected = data ? expectedIn(data.days, props) : 0;
  // Its line is free from the start: what stands below must not move when it comes.
  if (expected <= Math.max(0, received)) return <View style={styles.line} />;
  const key = range === 'today' || range === 'week' || range === 'month' ? range : 'custom';
  return (
    <SubText testID="dasbor-forecast" style={styles.text}>
      {t(`dasbor.forecast.${key}`, { amount: fmtIDR(expected) })}
    </SubText>
  );
}

const styles = StyleSheet.create({
  line: { height: 20 },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
