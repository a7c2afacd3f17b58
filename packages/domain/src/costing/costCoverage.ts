/*
 * Sums up how much of what was sold has a known cost, and what share of the revenue that cost
 * takes. Rows of status "none" are dropped, the rest is grouped by menu item, and each item gets
 * one status from its rows together. Money is then added by item, so a single uncosted row moves
 * the item's whole revenue to the uncosted side and keeps it out of the share.
 */
import type { MoneyMinor } from '../money/amounts.ts';
import { readAmount, roundedAmount, sumOfAmounts } from './costAmount.ts';
import { type CostStatus, combineCogsStatus } from './costStatus.ts';
import { dividedBy, times, whole } from './fraction.ts';

/** What was sold of one menu item on one line or day. */
export interface CostCoverageRow {
  status: CostStatus;
  menu: string;
  revenue_minor: MoneyMinor;
  cogs_minor: MoneyMinor;
  /**
   * Not contained in cogs_minor: the two are added up for the share.
   */
  cogs_estimated_minor: MoneyMinor;
}

/** How much of a period's sales has a known cost. */
export interface CostCoverage {
  uncosted_menu_count: number;
  partial_menu_count: number;
  estimated_menu_count: number;
  uncosted_revenue_minor: MoneyMinor;
  costed_revenue_minor: MoneyMinor;
  /**
   * Includes the estimates of partial and uncosted items, unlike costed_cogs_estimated_minor.
   */
  estimated_cogs_minor: MoneyMinor;
  costed_cogs_minor: MoneyMinor;
  costed_cogs_estimated_minor: MoneyMinor;
  /**
   * Null when the costed items brought in no revenue.
   */
  hpp_bps: number | null;
}

type CoverageMoney = 'revenue_minor' | 'cogs_minor' | 'cogs_estimated_minor';

const sumOf = (rows: readonly Pick<CostCoverageRow, CoverageMoney>[], field: CoverageMoney) =>
  sumOfAmounts(rows.map((row) => row[field]));

export function computeCostCoverage(rows: readonly CostCoverageRow[]): CostCoverage {
  // A single status comes back as it is, but an unknown one throws here, before anything is
  // summed.
  const counted = rows.filter((row) => combineCogsStatus([row.status]) !== 'none');
  const byMenu = new Map<string, CostCoverageRow[]>();
  for (const row of counted) {
    const menu = byMenu.get(row.menu);
    if (menu) menu.push(row);
    else byMenu.set(row.menu, [row]);
  }
  const menus = [...byMenu.values()].map((ofMenu) => ({
    status: combineCogsStatus(ofMenu.map((row) => row.status)),
    revenue_minor: sumOf(ofMenu, 'revenue_minor'),
    cogs_minor: sumOf(ofMenu, 'cogs_minor'),
    cogs_estimated_minor: sumOf(ofMenu, 'cogs_estimated_minor'),
  }));
  const withStatus = (...statuses: CostStatus[]) => menus.filter((menu) => statuses.includes(menu.status));

  // Partial items stay out: part of their cost set against their full revenue would make the share
  // look too low.
  const costed = withStatus('costed', 'estimated');
  const costedRevenue = sumOf(costed, 'revenue_minor');
  const costedCogs = sumOf(costed, 'cogs_minor');
  const costedEstimate = sumOf(costed, 'cogs_estimated_minor');
  return {
    uncosted_menu_count: withStatus('uncosted').length,
    partial_menu_count: withStatus('partial').length,
    estimated_menu_count: withStatus('estimated').length,
    uncosted_revenue_minor: sumOf(withStatus('uncosted', 'partial'), 'revenue_minor'),
    costed_revenue_minor: costedRevenue,
    estimated_cogs_minor: sumOf(counted, 'cogs_estimated_minor'),
    costed_cogs_minor: costedCogs,
    costed_cogs_estimated_minor: costedEstimate,
    hpp_bps: hppBps(sumOfAmounts([costedCogs, costedEstimate]), costedRevenue),
  };
}

/** The cost's share of the revenue in basis points; null without revenue. */
export function hppBps(cost: MoneyMinor, revenue: MoneyMinor): number | null {
  // Both are read before the revenue is compared with 0, so a broken amount throws even where the
  // result would be null.
  const [costs, revenues] = [readAmount(cost), readAmount(revenue)];
  return revenue > 0 ? roundedAmount(dividedBy(times(costs, whole(10_000)), revenues)) : null;
}
