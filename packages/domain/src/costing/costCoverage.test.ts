/*
 * Checks how rows are grouped by menu item and summed, and how the cost's share is rounded.
 */
import { expect, test } from 'vitest';
import { type CostCoverageRow, computeCostCoverage, hppBps } from './costCoverage.ts';

const aRow = (menu: string, status: CostCoverageRow['status'], row: Partial<CostCoverageRow> = {}) => ({
  menu,
  status,
  revenue_minor: 100_000,
  cogs_minor: 30_000,
  cogs_estimated_minor: 0,
  ...row,
});

test('a menu item counts as covered only when all that was sold of it has a cost', () => {
  // Coffee ends as estimated, tea as partial because one of its rows has no cost, and the open
  // item is left out.
  const rows = [
    aRow('coffee', 'costed'),
    aRow('coffee', 'estimated', { cogs_minor: 20_000, cogs_estimated_minor: 15_000 }),
    aRow('tea', 'costed', { cogs_estimated_minor: 1_000 }),
    aRow('tea', 'uncosted', { cogs_minor: 0 }),
    aRow('cake', 'uncosted', { cogs_minor: 0 }),
    aRow('open item', 'none', { cogs_estimated_minor: 5_000 }),
  ];
  // The costed side is coffee alone: 50,000 + 15,000 on 200,000 is 3,250 bp. The 16,000 of
  // estimates also holds tea's 1,000, but not the open item's 5,000.
  expect(computeCostCoverage(rows)).toEqual({
    uncosted_menu_count: 1,
    partial_menu_count: 1,
    estimated_menu_count: 1,
    uncosted_revenue_minor: 300_000,
    costed_revenue_minor: 200_000,
    estimated_cogs_minor: 16_000,
    costed_cogs_minor: 50_000,
    costed_cogs_estimated_minor: 15_000,
    hpp_bps: 3_250,
  });
});

// 1 on 80,000 is 0.125 bp and goes down to 0; 1 on 20,000 is 0.5 and goes up to 1.
test.each([
  [35_000, 100_000, 3_500],
  [1, 80_000, 0],
  [1, 20_000, 1],
  [35_000, 0, null],
  [35_000, -1, null],
])('a cost of %i on %i is %s bp', (cost, revenue, bps) => {
  expect(hppBps(cost, revenue)).toBe(bps);
});
