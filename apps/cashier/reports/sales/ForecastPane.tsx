/*
 * Loads the expected sales of the coming days for one outlet, or for all when none is set, and
 * lists them by day with their sum above. The outlet and the day come from shared hooks, and the
 * outlet can be changed from the tools of the pane. A short text under the sum tells how the
 * forecast is made.
 */
import type { SalesForecast } from '@meradin/wire/reports/salesForecast';
import { StyleSheet } from 'react-native';
import { fetchSalesForecast } from '../../api/reports/salesForecast';
import { useT } from '../../i18n/I18nProvider';
import { SubText } from '../../kit/text/Text';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';
import { OutletChoice, useReportOutlet } from './OutletChoice';
import { useShownToday } from './shownOutlet';

/**
 * Taken from the report's own list, so the columns follow the wire type when it changes.
 */
type ComingDay = SalesForecast['days'][number];

/**
 * Stands in the params and in the request alike; the two must agree, or the params would describe
 * another span than the one fetched.
 */
const WEEK = 7;
const isEmpty = ({ days }: SalesForecast) => days.length === 0;
const columns: readonly Column<ComingDay>[] = [
  { label: 'reports.forecast.day', kind: 'day', of: ({ date }) => date },
  {
    label: 'reports.forecast.expected',
    kind: 'money',
    of: ({ expected_minor }) => expected_minor,
    hasTotal: true,
  },
];

/** What today and the six days after it are likely to bring, for whoever buys milk and plans shifts. */
export function ForecastPane() {
  const t = useT();
  // The request sends no date; this one goes into the params and the file's name.
  const today = useShownToday();
  const outletId = useReportOutlet();
  const load = useReport({
    id: 'forecast',
    params: { outletId, today, days: WEEK },
    isEmpty,
    fetch: () => fetchSalesForecast(outletId, WEEK),
  });
  // Empty until the forecast arrives, which makes the sum 0 meanwhile.
  const days = load.data?.days ?? [];
  return (
    <TablePane
      id="forecast"
      load={load}
      tools={<OutletChoice />}
      file={{ period: t('reports.forecast.week'), days: today }}
      empty={t('reports.forecast.none')}
      rows={days}
      columns={columns}
      keyOf={({ date }) => date}
      sum={
        <ReportSum
          label={t('reports.forecast.total')}
          value={days.reduce((sum, { expected_minor }) => sum + expected_minor, 0)}
        >
          <SubText style={styles.how}>{t('reports.forecast.how')}</SubText>
        </ReportSum>
      }
    />
  );
}

const styles = StyleSheet.create({ how: { fontSize: 14, lineHeight: 20 } });
