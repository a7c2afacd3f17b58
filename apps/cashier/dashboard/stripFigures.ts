import type { Vertical } from '@meradin/wire/outlet/outlets';
import type { DashboardFigures } from '@meradin/wire/reports/dashboard';
import type { AppLang } from '../i18n/lang';
import type { Translate } from '../i18n/translate';
import { fmtCount } from '../kit/format/count';
import { fmtIDR, fmtNum } from '../kit/format/money';
import { formatPercent1 } from '../kit/format/percent';
import type { ComparisonLine } from '../reports/cards/Comparison';
import type { ReportId } from '../reports/load/reportIds';
import { costlessText, marginTile, missingCostCount } from '../reports/margin/marginTile';
import { compareFigure, figureOf, isMoneyFigure, type SalesFigure } from '../reports/sales/comparison';

export interface StripFigure {
  id: SalesFigure | 'margin';
  label: string;
  value: number | string;
  note: string;
  /** How it stands beside the same days before. */
  change: ComparisonLine | null;
  /** Where it comes from. */
  report: ReportId;
}

interface Reader {
  vertical: Vertical;
  /** Whether this person may know what things cost. */
  seesCosts: boolean;
  lang: AppLang;
  t: Translate;
}

/** How many came, what each of them left, what remains of it, and what went back. */
export function stripFigures(figures: DashboardFigures, reader: Reader): StripFigure[] {
  const { summary, cost_coverage: coverage } = figures;
  const { vertical, lang, t } = reader;
  const shown = (id: SalesFigure) => {
    const value = figureOf(summary, id);
    return isMoneyFigure(id) ? value : fmtCount(value);
  };
  const counted = (id: SalesFigure, label: string, note = ''): StripFigure => ({
    id,
    label: t(label),
    value: shown(id),
    note,
    change: compareFigure(figures, id, lang, t),
    report: 'salesReport',
  });
  const isCafe = vertical === 'fnb';
  const average = summary.transactions_count > 0 && fmtNum(summary.average_ticket_minor);
  return [
    counted(
      'transactions',
      'ops.reports.kpi.transactions',
      isCafe && average ? t('dasbor.averageTpl', { amount: average }) : '',
    ),
    // Who buys for three isn't counted in a shop.
    isCafe ? counted('guests', 'dasbor.guests') : counted('average', 'dasbor.average'),
    reader.seesCosts && coverage
      ? marginFigure(figures, coverage, reader)
      : counted('items', 'ops.reports.kpi.itemsSold'),
    counted(
      'refund',
      'ops.reports.kpi.refund',
      summary.refund_count > 0 ? t('dasbor.timesTpl', { n: summary.refund_count }) : '',
    ),
  ];
}

function marginFigure(
  { summary, previous_period: earlier, previous_coverage }: DashboardFigures,
  coverage: NonNullable<DashboardFigures['cost_coverage']>,
  { vertical, lang, t }: Reader,
): StripFigure {
  const { pct, note, isEstimated } = marginTile(coverage, summary.net_sales_minor, vertical);
  const before =
    earlier && previous_coverage
      ? marginTile(previous_coverage, earlier.summary.net_sales_minor, vertical).pct
      : null;
  const { costed_revenue_minor, costed_cogs_minor, costed_cogs_estimated_minor } = coverage;
  const amount = fmtIDR(costed_revenue_minor - costed_cogs_minor - costed_cogs_estimated_minor);
  const notes = {
    noSales: () => '',
    noCosts: () => t(costlessText(coverage)),
    missing: () => t('reports.margin.uncostedTpl', { n: missingCostCount(coverage) }),
    part: () => t('dasbor.profitPartTpl', { amount }),
    all: () => (isEstimated ? t('dasbor.profitGuessTpl', { amount }) : amount),
  };
  return {
    id: 'margin',
    label: t('ops.reports.margin.grossProfit'),
    value: formatPercent1(pct, lang),
    note: notes[note](),
    change: pct === null || before === null ? null : changeOfShare(pct, before, lang, t),
    report: 'itemMargin',
  };
}

/** Below it, nothing has changed. */
const SAME_POINTS = 0.05;

/** Of a share, which is no more when it doubles, but better. */
function changeOfShare(now: number, before: number, lang: AppLang, t: Translate): ComparisonLine {
  const value = formatPercent1(before, lang);
  if (Math.abs(now - before) < SAME_POINTS) {
    return { text: t('ops.reports.delta.sameFrom', { value }), tone: 'flat' };
  }
  const rose = now > before;
  const from = t('ops.reports.delta.from', { value });
  return { text: `${rose ? '↑' : '↓'} ${from}`, tone: rose ? 'up' : 'down' };
}
