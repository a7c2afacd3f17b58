/*
 * Draws the top of the sales report in two parts. The first shows the money received, its
 * comparison and the steps that lead from sales to it; the second is a card with one row per
 * remaining figure and gross profit last. Both read the same summary and leave the comparing to
 * shared helpers, so they hold no figures of their own. A row can be pressed when another report
 * explains its figure.
 */
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Comparison } from '../cards/Comparison';
import { ReportCard } from '../cards/ReportCard';
import { ReportSum } from '../frame/ReportSum';
import { useReportLead } from '../frame/useReportLead';
import type { ReportId } from '../load/reportIds';
import { costlessText } from '../margin/marginTile';
import { compareFigure, figureOf, type SalesFigure } from './comparison';
import { nothingCosted, partlyCosted, salesToMoney, totalReceived } from './salesFigures';

/** The money that came in, and how the sales come to it. */
export function Headline({ report, children }: { report: SalesReport; children?: ReactNode }) {
  const t = useT();
  const lang = useCurrentLang();
  // The amount and the lines under it are both worked out from this summary. Tips get a note only
  // when there are some, and whatever the caller passes as children follows it.
  const { summary } = report;
  return (
    <ReportSum
      label={t('ops.reports.kpi.received')}
      term="totalReceived"
      value={totalReceived(summary)}
      note={<Comparison line={compareFigure(report, 'received', lang, t)} />}
      lines={salesToMoney(summary).map(([textKey, value]) => ({ label: t(textKey), value }))}
    >
      {summary.tip_total_minor > 0 && (
        <MutedText style={styles.note}>
          {t('ops.reports.kpi.tipsTpl', { amount: fmtIDR(summary.tip_total_minor) })}
        </MutedText>
      )}
      {children}
    </ReportSum>
  );
}

/** Everything else that stands for the whole period. */
export function Figures({ report, period }: { report: SalesReport; period: ReportPeriod }) {
  const t = useT();
  const lang = useCurrentLang();
  const { summary, costs } = report;
  const leadTo = useReportLead(period);
  // Without any costs a profit would mislead, so the last row shows a dash instead of an amount.
  // With costs for a part of the sales the amount stays, and the note says how much revenue it
  // covers.
  const isUncosted = nothingCosted(costs);
  // The third entry decides how a row is shown: with a count it is a plain number, without one it
  // is money looked up by the figure's name. Only undefined means money, so a count of 0 still
  // shows as 0. A count below 0, as when more items came back than were sold, is worded as
  // returned: -3 becomes a text with 3.
  const figures: [figure: SalesFigure, label: string, count?: number][] = [
    ['transactions', t('ops.reports.kpi.transactions'), summary.transactions_count],
    ['average', t('ops.reports.kpi.averageTicket')],
    ['items', t('ops.reports.kpi.itemsSold'), summary.items_sold],
    ['net', t('ops.reports.kpi.net')],
    ['discount', t('ops.reports.kpi.discountShort')],
    ['refund', t('ops.reports.kpi.refund')],
    ['void', t('ops.reports.kpi.void'), summary.void_count],
  ];
  return (
    <ReportCard style={styles.figures}>
      {figures.map(([figure, label, count], index) => (
        <FigureRow
          key={figure}
          testID={`sales-${figure}`}
          isFirst={index === 0}
          onPress={BEHIND[figure] && leadTo(BEHIND[figure])}
        >
          <View style={styles.name}>
            <SubText style={styles.label}>{label}</SubText>
            <Comparison line={compareFigure(report, figure, lang, t)} />
          </View>
          {count === undefined ? (
            <Rupiah amount={figureOf(summary, figure)} style={styles.value} />
          ) : (
            <Text style={styles.value}>
              {count < 0 ? t('ops.reports.topItems.backTpl', { n: fmtCount(-count) }) : fmtCount(count)}
            </Text>
          )}
        </FigureRow>
      ))}
      <FigureRow testID="sales-profit" onPress={leadTo('itemMargin')}>
        <View style={styles.name}>
          <SubText style={styles.label}>{t('ops.reports.margin.grossProfit')}</SubText>
          <MutedText style={styles.note}>{costNote(report, t)}</MutedText>
        </View>
        {isUncosted ? (
          <MutedText style={styles.value}>—</MutedText>
        ) : (
          <Rupiah amount={costs.gross_profit_minor} style={styles.value} />
        )}
      </FigureRow>
    </ReportCard>
  );
}

/**
 * Says how far the profit can be relied on. The order matters: partial costs are told first, so
 * the checks after it deal with sales that are costed in full or not at all.
 */
function costNote({ summary, costs }: SalesReport, t: Translate): string {
  if (partlyCosted(costs)) {
    return t('ops.reports.margin.partial', { costed: fmtIDR(costs.costed_revenue_minor) });
  }
  if (!nothingCosted(costs)) {
    // Costs are known here; the note appears only if some of them are estimates, in either
    // direction from 0.
    return costs.estimated_minor !== 0 ? t('ops.reports.margin.estimate') : '';
  }
  // There is revenue still waiting for its costs.
  if (costs.uncosted_revenue_minor !== 0) return t('ops.reports.margin.notYet');
  // No revenue waits for costs, so a reason is given only if something was sold; net sales of 0 or
  // less leave the note empty.
  return summary.net_sales_minor > 0 ? t(costlessText(costs)) : '';
}

/** What explains a figure. */
const BEHIND: Partial<Record<SalesFigure, ReportId>> = {
  items: 'itemMargin',
  discount: 'discounts',
  refund: 'auditLog',
  void: 'auditLog',
};

/**
 * Lays out one line of the card, with a chevron if it leads somewhere. Otherwise the press is
 * disabled and a gap of the chevron's width takes its place, so that the values stay aligned down
 * the card.
 */
function FigureRow(props: {
  testID: string;
  /**
   * Leaves out the rule above the row. The profit row does not set it, which is how it gets a rule
   * between itself and the figures before it.
   */
  isFirst?: boolean;
  /**
   * Must be passed even when undefined, so that each caller decides whether the row leads
   * anywhere.
   */
  onPress: (() => void) | undefined;
  children: ReactNode;
}) {
  const theme = useThemeOnly();
  return (
    <Press
      testID={props.testID}
      disabled={!props.onPress}
      onPress={props.onPress}
      style={[styles.figure, !props.isFirst && [styles.next, { borderTopColor: theme.rowRule }]]}
    >
      {props.children}
      {props.onPress ? <I.Chevron size={18} color={theme.textMuted} /> : <View style={styles.noLead} />}
    </Press>
  );
}

/**
 * The name takes the room that the value leaves, and its minimum width of 0 lets long text shrink.
 * Digits of equal width keep the values in line. The gap without a lead must stay as wide as the
 * chevron, 18.
 */
const styles = StyleSheet.create({
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 12.5, lineHeight: 16 },
  figures: { paddingVertical: 6, gap: 0 },
  figure: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingVertical: 6,
  },
  next: { borderTopWidth: 1 },
  name: { flex: 1, minWidth: 0 },
  noLead: { width: 18 },
  value: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
