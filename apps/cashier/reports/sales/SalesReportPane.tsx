/*
 * Loads the sales report for the chosen period and outlet and frames it with its tools, headline,
 * actions and export sheet. The outlet's clock decides what today is, today resolves the period,
 * and period and outlet form the parameters of the request. What comes back feeds the headline,
 * the body and the export. Sales that haven't been sent from this till are counted separately and
 * noted beside the figures.
 */
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { fetchSalesReport } from '../../api/reports/salesReports';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { NoteRow } from '../../shift/NoteRow';
import { ExportSheet } from '../export/ExportSheet';
import { ReportFrame } from '../frame/ReportFrame';
import { useReport } from '../load/useReport';
import { useUnsentSales } from '../load/useUnsentSales';
import { choosePeriod, useChosenPeriod } from '../period/chosenPeriod';
import { PeriodBar } from '../period/PeriodBar';
import { openZHistory } from '../shifts/openZHistory';
import { AsOf } from './AsOf';
import { Headline } from './Headline';
import { OutletChoice, useReportOutlet } from './OutletChoice';
import { SalesBody } from './SalesBody';
import { totalReceived } from './salesFigures';
import { useShownClock, useShownToday } from './shownOutlet';

/** Narrower ones have their cards one below the other. */
const TWO_COLUMNS_FROM = 620;

/** What was sold within some days, by what it was paid, and what sold best. */
export function SalesReportPane() {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  const [isExporting, setExporting] = useState(false);
  const offsetMin = useShownClock().utcOffsetMin;
  // Today comes from the shown outlet and not from the device's calendar; the period below and the
  // offer to see yesterday both depend on it.
  const today = useShownToday();
  const period = useChosenPeriod(today);
  const { from, to } = period;
  // The same object serves the request and the export sheet, so both speak of the same days and
  // the same outlet.
  const params = { from, to, outletId: useReportOutlet() };
  const unsent = useUnsentSales();
  const load = useReport({
    follows: unsent,
    id: 'salesReport',
    params,
    fetch: () => fetchSalesReport(params),
    // Counts alone don't settle it: on a day without sales, refunds or voids money may still have
    // come in, and then the report has something to show.
    isEmpty: ({ summary }: SalesReport) =>
      summary.transactions_count + summary.refund_count + summary.void_count === 0 &&
      totalReceived(summary) === 0,
  });
  const { data, savedAt, state, refresh } = load;
  // The body waits for a state that has data and isn't empty, whereas the headline appears as soon
  // as there is data.
  const isShown = state.kind === 'data' && !state.empty;
  // Without this permission the button that leads to the shifts is left out.
  const canSeeShifts = useCan('report.zreport.view');
  /** Sales that only this till knows of. */
  const notSent = unsent > 0 && (
    <NoteRow tone={tonesGold} icon={I.CloudOff} text={t('reports.unsentTpl', { n: unsent })} />
  );
  // The note on unsent sales is placed twice, in the headline and above the empty text, so it is
  // also seen when the report has nothing to show. The columns depend on the room that the frame
  // reports and not on the kind of device: 619 gives one column, 620 gives two.
  return (
    <>
      <ReportFrame
        id="salesReport"
        load={load}
        tools={
          <>
            <PeriodBar period={period} today={today} onChoose={choosePeriod} />
            <OutletChoice />
          </>
        }
        empty={t('ops.reports.empty')}
        emptyLead={
          <>
            {notSent}
            {from === today && (
              <GhostButton onPress={() => choosePeriod('yesterday')}>{t('reports.seeYesterday')}</GhostButton>
            )}
          </>
        }
        sum={
          data && (
            <Headline report={data}>
              {notSent}
              <AsOf report={data} offsetMin={offsetMin} savedAt={savedAt} onRefresh={refresh} />
            </Headline>
          )
        }
        actions={
          <>
            {canSeeShifts && (
              <GhostButton icon={I.History} onPress={() => openZHistory(period)}>
                {t('reports.item.zreports')}
              </GhostButton>
            )}
            <PrimaryCta
              label={t('reports.export.action')}
              onPress={() => setExporting(true)}
              style={styles.export}
            />
          </>
        }
      >
        {({ room, head }) => (
          <ScrollView contentContainerStyle={styles.page}>
            {head}
            {isShown && data && (
              <SalesBody report={data} period={period} isNarrow={room < TWO_COLUMNS_FROM} />
            )}
          </ScrollView>
        )}
      </ReportFrame>
      <ExportSheet
        open={isExporting}
        onClose={() => setExporting(false)}
        params={params}
        report={state.kind === 'data' ? data : null}
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { paddingHorizontal: 16, paddingBottom: 24 },
  export: { flex: 1 },
});
