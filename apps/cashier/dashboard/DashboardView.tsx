import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { fetchDashboardAttention, fetchDashboardFigures } from '../api/reports/dashboard';
import { useCostAccess } from '../catalog/costAccess';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { LoadFrame } from '../kit/load/LoadFrame';
import { Skeleton } from '../kit/load/Skeleton';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Tray } from '../kit/Tray';
import { CONTENT_MAX } from '../kit/theme/spacing';
import { ReportCard } from '../reports/cards/ReportCard';
import { useReportLead } from '../reports/frame/useReportLead';
import { useReport } from '../reports/load/useReport';
import { useUnsentSales } from '../reports/load/useUnsentSales';
import { openSalesReport } from '../reports/period/chosenPeriod';
import { AsOf } from '../reports/sales/AsOf';
import { OutletChoice, useReportOutlet } from '../reports/sales/OutletChoice';
import { openZHistory } from '../reports/shifts/openZHistory';
import { useCan } from '../session/permissions/useCan';
import { InTopBar } from '../shell/tablet/InTopBar';
import { useMinuteNow } from '../sync/useMinuteNow';
import { AttentionStrip } from './AttentionStrip';
import { attentionItems } from './attentionItems';
import { BestSellersCard } from './BestSellersCard';
import { atStart, beforeWord } from './beforeWord';
import { ClosesCard } from './ClosesCard';
import { FigureStrip } from './FigureStrip';
import { OpenBillsCard } from './OpenBillsCard';
import { chooseRange, DASHBOARD_RANGES, dashboardPeriod, useRange } from './range';
import { StockCard } from './StockCard';
import { stripFigures } from './stripFigures';
import { Takings } from './Takings';
import { useLeads } from './useLeads';
import { useShownOutlet } from './useShownOutlet';

const ASKS_EVERY_MS = 3 * 60_000;
const neverEmpty = () => false;

/** How the day goes, in one look. What is behind a figure is a tap away. */
export function DashboardView() {
  const t = useT();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const isPhone = useIsPhone();
  const now = useMinuteNow(true);
  const outlet = useShownOutlet();
  const clock = outletClock(outlet);
  const range = useRange();
  const period = dashboardPeriod(range, businessToday(now, clock));
  const outletId = useReportOutlet();
  const seesCosts = useCostAccess().visible;
  const lead = useReportLead(period.from, period.to);
  const leadTo = useLeads();
  const openReport = useCan('report.sales.view')
    ? () => openSalesReport(range === 'week' ? period : range)
    : undefined;
  const openCloses = useCan('report.zreport.view') ? () => openZHistory('7') : undefined;

  const unsent = useUnsentSales();
  const follows = `${unsent} ${Math.floor(now / ASKS_EVERY_MS)}`;
  const params = { from: period.from, to: period.to, outletId };
  const figures = useReport({
    id: 'dashboard',
    params,
    fetch: () => fetchDashboardFigures(params),
    isEmpty: neverEmpty,
    follows,
  });
  const { data: attention, refresh: lookAgain } = useReport({
    id: 'dashboardAttention',
    params: { outletId },
    fetch: () => fetchDashboardAttention(outletId),
    isEmpty: neverEmpty,
    follows,
  });
  const refresh = () => {
    figures.refresh();
    lookAgain();
  };
  const { data } = figures;
  const vertical = outlet?.vertical ?? 'fnb';
  const earlier = data?.previous_period;
  const before = earlier ? atStart(beforeWord(range, earlier, locale, t)) : '';
  const asOf = data && (
    <AsOf report={data} offsetMin={clock.utcOffsetMin} savedAt={figures.savedAt} onRefresh={refresh} />
  );
  return (
    <Tray>
      <ScrollView contentContainerStyle={styles.page}>
        <InTopBar>
          <View style={[styles.tools, !isPhone && styles.bar]}>
            <SegmentedTabs
              fullWidth={isPhone}
              segments={DASHBOARD_RANGES.map((id) => ({ id, label: t(`dasbor.range.${id}`) }))}
              value={range}
              onChange={chooseRange}
            />
            <OutletChoice />
          </View>
        </InTopBar>
        <View style={!isPhone && styles.notes}>
          {attention && (
            <View style={!isPhone && styles.wide}>
              <AttentionStrip
                items={attentionItems({ attention, unsent, now, locale, isOfAll: !outletId }, t)}
                isNarrow={isPhone}
                leadTo={leadTo}
              />
            </View>
          )}
          {asOf}
        </View>
        <LoadFrame
          testID="dasbor"
          state={figures.state}
          savedAt={figures.savedAt}
          onRetry={refresh}
          skeleton={<Waiting />}
        >
          {data && (
            <Columns
              isNarrow={isPhone}
              takings={<Takings figures={data} period={period} isNarrow={isPhone} onOpen={openReport} />}
              tiles={
                <FigureStrip
                  figures={stripFigures(data, { vertical, seesCosts, before, lang, t })}
                  isNarrow={isPhone}
                  leadTo={lead}
                />
              }
              items={
                data.top_items.length > 0 && <BestSellersCard items={data.top_items} onOpen={openReport} />
              }
              state={
                attention && (
                  <>
                    {attention.open_bills.length > 0 && (
                      <OpenBillsCard
                        since={attention.open_bills}
                        now={now}
                        onOpen={leadTo('pesanan-aktif')}
                      />
                    )}
                    {attention.stock.rows.length > 0 && (
                      <StockCard stock={attention.stock} onOpen={leadTo('stok')} />
                    )}
                    {attention.last_closes.length > 0 && (
                      <ClosesCard closes={attention.last_closes} onOpen={openCloses} />
                    )}
                  </>
                )
              }
            />
          )}
        </LoadFrame>
      </ScrollView>
    </Tray>
  );
}

/** Tablets have what was sold at the left, and what came of it at the right. */
function Columns(props: Record<'takings' | 'tiles' | 'items' | 'state', ReactNode> & { isNarrow: boolean }) {
  const { takings, tiles, items, state } = props;
  if (props.isNarrow) {
    return (
      <View style={styles.cards}>
        {takings}
        {tiles}
        {items}
        {state}
      </View>
    );
  }
  return (
    <View style={[styles.cards, styles.inRow]}>
      <View style={[styles.cards, styles.wide]}>
        {takings}
        {tiles}
        {items}
      </View>
      <View style={[styles.cards, styles.slim]}>{state}</View>
    </View>
  );
}

const Waiting = () => (
  <ReportCard>
    <Skeleton width="30%" height={16} />
    <Skeleton width="55%" height={56} />
    <Skeleton width="90%" height={148} />
  </ReportCard>
);

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: CONTENT_MAX, padding: 16, paddingBottom: 32, gap: 10 },
  tools: { gap: 8 },
  bar: { flexDirection: 'row', alignItems: 'center' },
  inRow: { flexDirection: 'row' },
  notes: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  cards: { gap: 10 },
  wide: { flex: 3, minWidth: 0 },
  slim: { flex: 2, minWidth: 0 },
});
