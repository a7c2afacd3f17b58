/*
 * Checks that a single row, the coverage of a whole report and the tile above it agree on what a
 * margin is. Rows go straight into the row helpers, while the tile gets its coverage from the real
 * computeCostCoverage, so a change in the shared costing code shows up here too. The last table
 * pins the limits between the tones.
 */
import { computeCostCoverage } from '@meradin/domain/costing/costCoverage';
import { expect, test } from 'vitest';
import { marginTile, marginTone } from './marginTile';
import { isCostKnown, isMissingCost, rowHppPct, rowMarginPct } from './rowMargin';

// Receipts and estimates are added before the share is taken: 2.000 and 1.000 of 10.000 give 30 %
// cost and 70 % margin. A partial cost gives null for both, not 30 and 70, and the status none
// gives null without counting as missing.
test.each([
  ['costed', 3_250, 0, 32.5, 67.5, false],
  ['costed', 0, 0, 0, 100, false],
  ['estimated', 2_000, 1_000, 30, 70, false],
  ['partial', 3_000, 0, null, null, true],
  ['uncosted', 0, 0, null, null, true],
  ['none', 0, 0, null, null, false],
] as const)(
  '%s: %i and an estimate of %i of 10.000',
  (cogs_status, cost, estimate, hpp, margin, isMissing) => {
    const row = {
      item_variant_id: 'latte',
      revenue_minor: 10_000,
      cogs_minor: cost,
      estimated_cogs_minor: estimate,
      cogs_status,
    };
    expect([rowHppPct(row), rowMarginPct(row), isMissingCost(row)]).toEqual([hpp, margin, isMissing]);
    // A row without a variant id doesn't count as missing a cost, whatever its status.
    expect(isMissingCost({ ...row, item_variant_id: '' })).toBe(false);
  },
);

const latte = { menu: 'latte', status: 'costed', revenue_minor: 100_000, cogs_minor: 40_000 } as const;
const cake = { menu: 'cake', status: 'uncosted', revenue_minor: 20_000, cogs_minor: 0 } as const;
/**
 * Cost without revenue: it has no margin of its own, but it still lowers the sum.
 */
const spoiled = { menu: 'milk', status: 'costed', revenue_minor: 0, cogs_minor: 9_000 } as const;
const service = { menu: 'wash', status: 'none', revenue_minor: 20_000, cogs_minor: 0 } as const;

// Latte brings 60.000 and the spoiled milk takes 9.000 off, so both sides come to 51.000. Cake and
// wash stay out, since neither status counts as a known cost.
test('the rows that say what they cost come to the sum beside them, also with what came back spoiled', () => {
  const all = [latte, cake, spoiled, service].map((row) => ({ ...row, cogs_estimated_minor: 0 }));
  const shown = all.filter(({ status }) => isCostKnown({ cogs_status: status }));
  const { costed_revenue_minor, costed_cogs_minor } = computeCostCoverage(all);
  expect(shown.reduce((sum, row) => sum + row.revenue_minor - row.cogs_minor, 0)).toBe(
    costed_revenue_minor - costed_cogs_minor,
  );
});

// Latte alone leaves 60 % of 100.000. Cake adds a missing cost, which blanks the figure only in
// retail. Wash lifts the revenue to 120.000 while the costed part stays below it, hence the note
// part with the same 60 %.
test.each([
  ['a café reads the margin of what has a cost', 'fnb', [latte, cake], { pct: 60, note: 'missing' }],
  ['a shop reads a dash', 'retail', [latte, cake], { pct: null, note: 'missing' }],
  ['all costs are known', 'retail', [latte], { pct: 60, note: 'all' }],
  ['a part of the sales costs nothing', 'service', [latte, service], { pct: 60, note: 'part' }],
  ['nothing that costs anything', 'service', [service], { pct: null, note: 'noCosts' }],
  ['nothing sold', 'fnb', [], { pct: null, note: 'noSales' }],
] as const)('%s', (_case, vertical, sold, tile) => {
  const coverage = computeCostCoverage(sold.map((row) => ({ ...row, cogs_estimated_minor: 0 })));
  const revenue = sold.reduce((sum, { revenue_minor }) => sum + revenue_minor, 0);
  // Only pct and note are compared here; isEstimated isn't.
  expect(marginTile(coverage, revenue, vertical)).toMatchObject(tile);
});

// A limit belongs to the better tone: 20 is already thin and 30 already good.
test.each([
  [19.99, 'low'],
  [20, 'thin'],
  [30, 'good'],
])('a margin of %f %% is %s', (pct, tone) => {
  expect(marginTone(pct)).toBe(tone);
});
