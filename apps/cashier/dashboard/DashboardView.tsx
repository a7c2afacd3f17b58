/*
 * Draws the dashboard from two reports that load apart: the figures of the chosen days, and what
 * needs attention now. Clock, range and outlet are worked out first, because the requests and the
 * links of the cards are built from them. Several cards load a report of their own and are handed
 * the same `source`, so they keep in step with the main figures. With a pane, the attention items
 * and the situation stand at the side; without one, the items go to a bar at the bottom and the
 * situation to a card below the figures.
 */
import { moduleState } from '@meradin/domain/outlet/moduleState';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useReducer } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { fetchDashboardAttention, fetchDashboardFigures } from '../api/reports/dashboard';
import { useCostAccess } from '../catalog/costAccess';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { LoadFrame } from '../kit/load/LoadFrame';
import { Skeleton } from '../kit/load/Skeleton';
import { detailPaneWidthFor } from '../kit/phone/gridLayout';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Tray } from '../kit/Tray';
import { Text } from '../kit/text/Text';
import { CONTENT_MAX } from '../kit/theme/spacing';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useUnitsInNeed } from '../rental/board/useUnitsInNeed';
import { ReportCard } from '../reports/cards/ReportCard';
import { useReportLead } from '../reports/frame/useReportLead';
import { useReport } from '../reports/load/useReport';
import { useUnsentSales } from '../reports/load/useUnsentSales';
import { missingCostCount } from '../reports/margin/marginTile';
import { useReportOutlet } from '../reports/sales/OutletChoice';
import { totalReceived } from '../reports/sales/salesFigures';
import { useShownOutlet } from '../reports/sales/shownOutlet';
import { openZHistory } from '../reports/shifts/openZHistory';
import { useCan } from '../session/permissions/useCan';
import { InTopBar } from '../shell/tablet/InTopBar';
import { useMinuteNow } from '../sync/useMinuteNow';
import { ATTENTION_BAR_ROOM, AttentionBar } from './AttentionBar';
import { AttentionList } from './AttentionList';
import { attentionItems } from './attentionItems';
import { atStart, beforeWord } from './beforeWord';
import { BestSellersCard } from './cards/BestSellersCard';
import { ClosesCard } from './cards/ClosesCard';
import { DeadStockCard } from './cards/DeadStockCard';
import { MarginCard } from './cards/MarginCard';
import { PromotionsCard } from './cards/PromotionsCard';
import { ServicePeopleCard } from './cards/ServicePeopleCard';
import { StaffCard } from './cards/StaffCard';
import { StockValueCard } from './cards/StockValueCard';
import { TodaysBookings } from './cards/TodaysBookings';
import { useCardEdge } from './cards/useCardEdge';
import { lastDayOf } from './expectedIn';
import { FigureStrip } from './FigureStrip';
import { ForecastLine } from './ForecastLine';
import { FreshAt } from './FreshAt';
import { RangeBar } from './RangeBar';
import { useRange } from './range';
import { Situation } from './Situation';
import { stripFigures } from './stripFigures';
import { Takings } from './Takings';
import { useLeads } from './useLeads';

/**
 * One step of `tick`, in milliseconds. Dividing the clock by it and rounding down gives the same
 * number for three minutes: 540,000 and 719,999 both give 3, and 720,000 gives 4.
 */
const ASKS_EVERY_MS = 3 * 60_000;
/**
 * Days without a single sale still have figures worth showing, so neither report may end up as an
 * empty state. It stands outside the component so that it is the same function on each render.
 */
const neverEmpty = () => false;

/** Narrower ones have what needs somebody behind a bar at the bottom. */
const PANE_FROM = 1024;
/** Below it, four figures in a row would be too small to read. */
const STRIP_FROM = 720;

/** Somebody does what is sold, and is known by name. */
const servesByName = (outlet: Outlet) =>
  ['antrian', 'booking'].some((key) => moduleState(outlet, key) === 'on');

/** How the day goes, in one look. What is behind a figure is a tap away. */
export function DashboardView() {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const isPhone = useIsPhone();
  const edge = useCardEdge();
  const { width } = useWindowDimensions();
  // A phone gets no pane however wide it is when turned; any other screen has one from exactly
  // 1024 on.
  const hasPane = !isPhone && width >= PANE_FROM;
  const now = useMinuteNow(true);
  const outlet = useShownOutlet();
  const clock = outletClock(outlet);
  // The business day by the outlet's clock, not the calendar date of this device. The range, the
  // forecast and the check for days that are over all build on it.
  const today = businessToday(now, clock);
  const period = useRange(today);
  const forecastUntil = lastDayOf(period, today);
  // Undefined stands for all outlets. `outlet` can be set even then, so what belongs to one outlet
  // takes its id from `outlet`, while the figures go by this one.
  const outletId = useReportOutlet();
  // Beside figures of all outlets, what only one of them has says so.
  const at = outletId ? undefined : outlet?.name;
  const leadTo = useLeads(period);
  const leadToReport = useReportLead(period);
  // A missing handler has two effects on this page: the cards for service people and margins are
  // left out altogether, while a figure in the strip stays and merely can't be pressed.
  const openPeople = leadToReport('petugas');
  const openMargins = leadToReport('itemMargin');
  // Decides on the cost coverage, on what stripFigures may give, and on the margin and stock
  // cards, so that costs are held back in all these places by one value.
  const seesCosts = useCostAccess().visible;
  // Without this permission the closes are still listed, but the card gets nothing to open.
  const openCloses = useCan('report.zreport.view') ? () => openZHistory('7') : undefined;

  const unsent = useUnsentSales();
  const own = useTillOutlet();
  // The units are those of this till's own outlet, so its id is handed on only when that outlet is
  // the chosen one. With all outlets chosen, outletId is undefined and matches none.
  const units = useUnitsInNeed(own && own.id === outletId ? own.id : '');
  // Changes as soon as the number of unsent sales does, and otherwise every three minutes. The
  // space keeps the two parts apart: 1 and 24 give "1 24", 12 and 4 give "12 4", which would be
  // the same text without it.
  const tick = `${unsent} ${Math.floor(now / ASKS_EVERY_MS)}`;
  // A plain counter: each call of askAgain raises it by one, and the new value is what makes the
  // reports that follow it load again.
  const [asked, askAgain] = useReducer((count: number) => count + 1, 0);
  // Only a month is named to the server; for other presets the first and last day say it all.
  const of = period.preset === 'month' ? period.preset : undefined;
  // Shared by the figures and, through `source`, by the cards with reports of their own, so that
  // all of them speak of the same days and outlet.
  const params = { from: period.from, to: period.to, outletId, of };
  // Days that are over don't change by themselves.
  const source = { params, follows: period.to >= today ? `${tick} ${asked}` : asked };
  // For a range that reaches today, `follows` holds both the tick and the counter, so new figures
  // come without a press. For one that ended yesterday it is the counter alone, and only a
  // refresh, such as from 0 to 1, asks again.
  const figures = useReport({
    id: 'dashboard',
    params,
    fetch: () => fetchDashboardFigures(params),
    isEmpty: neverEmpty,
    follows: source.follows,
  });
  // Its params leave out the days, since it tells how things stand now: choosing another range
  // doesn't load it again. It follows the tick even while the figures are of days long over.
  const needs = useReport({
    id: 'dashboardAttention',
    params: { outletId },
    fetch: () => fetchDashboardAttention(outletId),
    isEmpty: neverEmpty,
    follows: tick,
  });
  const attention = needs.data;
  // What was counted after these days would read as theirs.
  const closes = attention?.last_closes.filter(({ business_date }) => business_date <= period.to) ?? [];
  // Raising the counter reaches the main figures and the cards that were given `source`. The
  // attention report doesn't follow that counter and has to be refreshed on its own.
  const refresh = () => {
    askAgain();
    needs.refresh();
  };
  // Some of it stands between the figures, which must not move under a finger.
  const isAwaited = !hasPane && figures.data !== null && needs.state.kind === 'loading';

  // `savedAt` may be null, and then there is no time to show and no refresh button beside the
  // takings.
  const { data, savedAt } = figures;
  // Undefined for somebody who may not see costs, and before the figures are here; the attention
  // items then get 0 for `uncosted`.
  const coverage = seesCosts ? data?.cost_coverage : undefined;
  // Without attention data there is no list at all, while an empty list means that it has come and
  // nothing needs anybody. The pane draws the second and leaves out the first, so the two must not
  // be merged.
  const items =
    attention &&
    attentionItems(
      {
        attention,
        unsent,
        units,
        now,
        locale,
        isOfAll: !outletId,
        uncosted: coverage ? missingCostCount(coverage) : 0,
      },
      t,
    );
  // Figures without an earlier period have nothing to be compared with, so no words for it are
  // made. StaffCard gets the same words in the form that atStart gives them.
  const earlier = data?.previous_period;
  const before = earlier ? beforeWord(period.preset, earlier, locale, t) : '';
  // Built once and put in one of two places, the pane or the card below the figures, so both show
  // the same.
  const situation = attention && <Situation attention={attention} outlet={outlet} now={now} />;
  // Besides showing the bar, this gives the page more room at its end and decides where an empty
  // list goes: with no bar and no pane, the card below the figures draws it above the situation.
  const hasBar = !hasPane && items !== null && items.length > 0;

  // LoadFrame gets the state of the attention report only while `isAwaited` holds, which keeps the
  // skeleton up until the closes between the takings and the strip can be placed. Otherwise the
  // state of the figures counts, and attention that comes late leaves them alone.
  return (
    <View style={styles.work}>
      <Tray>
        <ScrollView contentContainerStyle={[styles.page, hasBar && styles.aboveBar]}>
          <InTopBar isLong>
            <RangeBar period={period} today={today} isPhone={isPhone} />
          </InTopBar>
          <LoadFrame
            testID="dasbor"
            state={isAwaited ? needs.state : figures.state}
            savedAt={savedAt}
            onRetry={refresh}
            skeleton={<Waiting />}
          >
            {data && (
              <View style={styles.cards}>
                <Takings
                  figures={data}
                  period={period}
                  before={before}
                  isNarrow={isPhone}
                  asOf={
                    savedAt !== null && (
                      <FreshAt savedAt={savedAt} offsetMin={clock.utcOffsetMin} onRefresh={refresh} />
                    )
                  }
                  forecast={
                    forecastUntil && (
                      <ForecastLine
                        range={period.preset}
                        today={today}
                        until={forecastUntil}
                        outletId={outletId}
                        received={totalReceived(data.summary)}
                        receivedToday={data.by_day.find(({ date }) => date === today)?.received ?? 0}
                        follows={source.follows}
                      />
                    )
                  }
                  onOpen={leadToReport('salesReport')}
                />
                {!hasPane && closes.length > 0 && <ClosesCard closes={closes} onOpen={openCloses} />}
                <FigureStrip
                  figures={stripFigures(data, {
                    seesCosts,
                    lang,
                    t,
                    vertical: outlet?.vertical ?? 'fnb',
                  })}
                  isNarrow={width < STRIP_FROM}
                  leadTo={leadToReport}
                />
                <View style={styles.beside}>
                  {outlet && moduleState(outlet, 'booking') === 'on' && (
                    <TodaysBookings key={outlet.id} outlet={outlet} at={at} onOpen={leadTo('jadwal')} />
                  )}
                  {data.top_items.length > 0 && (
                    <BestSellersCard items={data.top_items} onOpen={leadToReport('salesReport')} />
                  )}
                  <StaffCard source={source} before={atStart(before)} />
                  <PromotionsCard source={source} onOpen={leadToReport('discounts')} />
                  {outlet && openPeople && servesByName(outlet) && (
                    <ServicePeopleCard source={source} outletId={outlet.id} at={at} onOpen={openPeople} />
                  )}
                  {seesCosts && outlet?.vertical === 'retail' && (
                    <>
                      {openMargins && <MarginCard source={source} onOpen={openMargins} />}
                      <StockValueCard outletId={outlet.id} at={at} follows={tick} />
                      <DeadStockCard outletId={outlet.id} at={at} follows={tick} />
                    </>
                  )}
                </View>
              </View>
            )}
          </LoadFrame>
          {!hasPane && situation && (
            <ReportCard style={edge}>
              {!hasBar && <AttentionList items={[]} leadTo={leadTo} />}
              {situation}
            </ReportCard>
          )}
        </ScrollView>
        {hasBar && <AttentionBar items={items} leadTo={leadTo} />}
      </Tray>
      {hasPane && (
        <ScrollView
          style={[styles.pane, { width: detailPaneWidthFor(width) }]}
          contentContainerStyle={styles.inPane}
        >
          <View style={styles.head}>
            <Text role="heading" style={styles.title}>
              {t('dasbor.attn.title')}
            </Text>
            {items !== null && items.length > 0 && (
              <View style={[styles.count, { backgroundColor: theme.tonesRose.bg }]}>
                <Text style={[styles.number, { color: theme.tonesRose.fg }]}>{items.length}</Text>
              </View>
            )}
          </View>
          {items && <AttentionList items={items} leadTo={leadTo} />}
          {situation}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * Stands in for the takings while the page loads: a short line, a large amount and a wide block,
 * inside the same card frame, so that less jumps when the figures come.
 */
const Waiting = () => (
  <ReportCard>
    <Skeleton width="30%" height={16} />
    <Skeleton width="55%" height={56} />
    <Skeleton width="90%" height={148} />
  </ReportCard>
);

/**
 * `aboveBar` has to come after `page` in the style array, as the later paddingBottom wins and
 * keeps the last card clear of the bar. The pane neither grows nor shrinks, so it keeps the width
 * that detailPaneWidthFor gives it and the page takes what is left.
 */
const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  page: { width: '100%', maxWidth: CONTENT_MAX, padding: 16, paddingBottom: 32, gap: 8 },
  aboveBar: { paddingBottom: ATTENTION_BAR_ROOM },
  cards: { gap: 8 },
  beside: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pane: { flexGrow: 0, flexShrink: 0, minHeight: 0 },
  inPane: { padding: 16, paddingBottom: 32, gap: 20 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { fontSize: 17, lineHeight: 24, fontWeight: '700' },
  count: { minWidth: 24, height: 22, paddingHorizontal: 7, borderRadius: 11, justifyContent: 'center' },
  number: { fontSize: 13, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
});
