import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchSalesReport } from '../../api/reports/salesReports';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { Skeleton } from '../../kit/load/Skeleton';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Tray } from '../../kit/Tray';
import { Text } from '../../kit/text/Text';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { InTopBar, useHasLongBar } from '../../shell/tablet/InTopBar';
import { NoteRow } from '../../shift/NoteRow';
import { ReportCard } from '../cards/ReportCard';
import { ExportSheet } from '../export/ExportSheet';
import { useReport } from '../load/useReport';
import { useUnsentSales } from '../load/useUnsentSales';
import { choosePeriod, useChosenPeriod } from '../period/chosenPeriod';
import { PeriodBar } from '../period/PeriodBar';
import { openZHistory } from '../shifts/openZHistory';
import { AsOf } from './AsOf';
import { OutletChoice, useReportOutlet } from './OutletChoice';
import { SalesBody } from './SalesBody';
import { totalReceived } from './salesFigures';

/** What was sold within some days, by what it was paid, and what sold best. */
export function SalesReportPane() {
  const t = useT();
  const isPhone = useIsPhone();
  const [isExporting, setExporting] = useState(false);
  const clock = outletClock(useTillOutlet());
  const today = businessToday(clockNow(), clock);
  const period = useChosenPeriod(today);
  const outletId = useReportOutlet();
  const params = { from: period.from, to: period.to, outletId };
  const unsent = useUnsentSales();
  const { data, savedAt, state, refresh } = useReport({
    follows: unsent,
    id: 'salesReport',
    params,
    fetch: () => fetchSalesReport(params),
    isEmpty: ({ summary }: SalesReport) =>
      summary.transactions_count + summary.refund_count + summary.void_count === 0 &&
      totalReceived(summary) === 0,
  });
  const canSeeShifts = useCan('report.zreport.view');
  const shifts = canSeeShifts && (
    <GhostButton icon={I.History} onPress={() => openZHistory(period)}>
      {t('reports.item.zreports')}
    </GhostButton>
  );
  const exporting = (
    <GhostButton icon={I.Upload} onPress={() => setExporting(true)}>
      {t('reports.export.action')}
    </GhostButton>
  );
  const isWide = useHasLongBar();
  const asOf = data && (
    <AsOf report={data} offsetMin={clock.utcOffsetMin} savedAt={savedAt} onRefresh={refresh} />
  );
  return (
    <Tray>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={[styles.tools, !isPhone && styles.inRow]}>
          <InTopBar isLong>
            <PeriodBar period={period} today={today} isNarrow={isPhone} onChoose={choosePeriod} />
          </InTopBar>
          {isWide && <View style={styles.asOf}>{asOf}</View>}
          <View style={styles.actions}>
            <OutletChoice />
            {!isPhone && shifts}
            {!isPhone && exporting}
          </View>
        </View>
        <Unsent count={unsent} />
        {!isWide && asOf}
        <LoadFrame
          testID="report-salesReport"
          state={state}
          savedAt={savedAt}
          onRetry={refresh}
          skeleton={<Waiting />}
          empty={<Empty isToday={period.from === today} />}
        >
          {data && (
            <View style={styles.body}>
              <SalesBody report={data} from={period.from} to={period.to} isNarrow={isPhone} />
              {isPhone && shifts}
              {isPhone && exporting}
            </View>
          )}
        </LoadFrame>
      </ScrollView>
      <ExportSheet
        open={isExporting}
        onClose={() => setExporting(false)}
        params={params}
        report={state.kind === 'data' ? data : null}
      />
    </Tray>
  );
}

/** Sales that only this till knows of. */
function Unsent({ count }: { count: number }) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  return (
    count > 0 && <NoteRow tone={tonesGold} icon={I.CloudOff} text={t('reports.unsentTpl', { n: count })} />
  );
}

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

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: CONTENT_MAX, padding: 16, paddingBottom: 32, gap: 8 },
  tools: { gap: 4 },
  inRow: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  asOf: { flex: 1, minHeight: 44, justifyContent: 'center' },
  actions: { flexDirection: 'row', gap: 8 },
  body: { gap: 10 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 64 },
  emptyText: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
