import type { Vertical } from '@meradin/wire/outlet/outlets';
import type { DashboardFigures } from '@meradin/wire/reports/dashboard';
import type { AppLang } from '../i18n/lang';
import type { Translate } from '../i18n/translate';
import { fmtIDR, fmtNum } from '../kit/format/money';
import { formatPercent1 } from '../kit/format/percent';
import type { ReportId } from '../reports/load/reportIds';
import { marginTile, missingCostCount } from '../reports/margin/marginTile';
import { figureOf, type SalesFigure } from '../reports/sales/comparison';

export interface StripFigure {
  id: SalesFigure | 'margin';
  label: string;
  value: number | string;
  note: string;
  /** Where it comes from. */
  report: ReportId;
}

interface Reader {
  vertical: Vertical;
  /** Whether this person may know what things cost. */
  seesCosts: boolean;
  /** What the days before are called. */
  before: string;
  lang: AppLang;
  t: Translate;
}

/** How many came, what each of them left, what remains of it, and what went back. */
export function stripFigures(figures: DashboardFigures, reader: Reader): StripFigure[] {
  const { summary, previous_period: earlier, cost_coverage: coverage } = figures;
  const { vertical, before, lang, t } = reader;
  const beside = (figure: SalesFigure) =>
    earlier && earlier.summary.transactions_count > 0
      ? `${before} ${fmtNum(figureOf(earlier.summary, figure))}`
      : '';
  const counted = (id: SalesFigure, label: string, note = beside(id)): StripFigure => ({
    ...{ id, label: t(label), value: figureOf(summary, id), note },
    report: 'salesReport',
  });
  const isCafe = vertical === 'fnb';
  const average = summary.transactions_count > 0 && fmtNum(summary.average_ticket_minor);
  return [
    counted(
      'transactions',
      'ops.reports.kpi.transactions',
      isCafe ? (average ? t('dasbor.averageTpl', { amount: average }) : '') : undefined,
    ),
    // Who buys for three isn't counted in a shop.
    isCafe ? counted('guests', 'dasbor.guests') : counted('average', 'dasbor.average'),
    reader.seesCosts && coverage
      ? marginFigure(coverage, summary.net_sales_minor, vertical, lang, t)
      : counted('items', 'ops.reports.kpi.itemsSold'),
    counted(
      'refund',
      'ops.reports.kpi.refund',
      summary.refund_count > 0 ? t('dasbor.timesTpl', { n: summary.refund_count }) : '',
    ),
  ];
}

function marginFigure(
  coverage: NonNullable<DashboardFigures['cost_coverage']>,
  revenue: number,
  vertical: Vertical,
  lang: AppLang,
  t: Translate,
): StripFigure {
  const { pct, note, isEstimated } = marginTile(coverage, revenue, vertical);
  const { costed_revenue_minor, costed_cogs_minor, costed_cogs_estimated_minor } = coverage;
  const amount = fmtIDR(costed_revenue_minor - costed_cogs_minor - costed_cogs_estimated_minor);
  const notes = {
    noSales: () => '',
    noCosts: () => t('dasbor.noGoods'),
    missing: () => t('reports.margin.uncostedTpl', { n: missingCostCount(coverage) }),
    part: () => t('dasbor.profitPartTpl', { amount }),
    all: () => (isEstimated ? t('dasbor.profitGuessTpl', { amount }) : amount),
  };
  return {
    id: 'margin',
    label: t('ops.reports.margin.grossProfit'),
    value: formatPercent1(pct, lang),
    note: notes[note](),
    report: 'itemMargin',
  };
}
