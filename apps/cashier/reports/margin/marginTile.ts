import type { Vertical } from '@meradin/wire/outlet/outlets';
import type { ItemMarginReport } from '@meradin/wire/reports/itemMargin';

type Coverage = ItemMarginReport['cost_coverage'];

/** Items that were sold without all of their costs. */
export const missingCostCount = (coverage: Coverage): number =>
  coverage.uncosted_menu_count + coverage.partial_menu_count;

/** Why nothing sold has a cost: who enters none has missed nothing. */
export const costlessText = ({ unlisted_revenue_minor = 0 }: Pick<Coverage, 'unlisted_revenue_minor'>) =>
  unlisted_revenue_minor > 0 ? 'dasbor.unlisted' : 'dasbor.noGoods';

/** Of all that has a cost. */
export const marginPct = ({ hpp_bps }: Coverage): number | null =>
  hpp_bps === null ? null : 100 - hpp_bps / 100;

export interface MarginTile {
  /** Null is a dash. */
  pct: number | null;
  note: 'noSales' | 'noCosts' | 'missing' | 'part' | 'all';
  /** Some costs come from the menu, not from receipts. */
  isEstimated: boolean;
}

/** What an owner reads at a glance. In shops one item without a cost can turn the whole margin around. */
export function marginTile(coverage: Coverage, revenue: number, vertical: Vertical): MarginTile {
  const pct = marginPct(coverage);
  const isEstimated = coverage.costed_cogs_estimated_minor > 0;
  if (revenue <= 0) return { pct: null, note: 'noSales', isEstimated };
  if (missingCostCount(coverage) > 0) {
    return { pct: vertical === 'retail' ? null : pct, note: 'missing', isEstimated };
  }
  if (pct === null) return { pct, note: 'noCosts', isEstimated };
  return { pct, note: coverage.costed_revenue_minor < revenue ? 'part' : 'all', isEstimated };
}

/** Below it, the rent isn't paid. */
const THIN_FROM = 20;
const GOOD_FROM = 30;

export const marginTone = (pct: number): 'low' | 'thin' | 'good' =>
  pct < THIN_FROM ? 'low' : pct < GOOD_FROM ? 'thin' : 'good';
