/*
 * Checks how much is known of a recipe's cost, and how an entered price becomes the cost of one
 * stock unit.
 */
import { expect, test } from 'vitest';
import { enteredCost } from './enteredCost.ts';
import { recipeCostState } from './recipeCostState.ts';

const rows = (...costs: (number | null)[]) => costs.map((line_cost_minor) => ({ line_cost_minor }));

// A null cost counts as uncosted, but 0 is a known cost and leaves the recipe full. A given total
// wins over the sum of the rows: 1,250 and not 2,500.
test.each([
  [rows(), 500, { kind: 'empty' }],
  [rows(null, null), 500, { kind: 'none', uncosted: 2 }],
  [rows(2_000, 500, null), undefined, { kind: 'partial', totalMinor: 2_500, uncosted: 1 }],
  // Of a batch that makes two.
  [rows(2_000, 500, null), 1_250, { kind: 'partial', totalMinor: 1_250, uncosted: 1 }],
  [rows(2_000, 0), undefined, { kind: 'full', totalMinor: 2_000 }],
])('rows of %j with the total %s are %j', (given, total, state) => {
  expect(recipeCostState(given, total)).toEqual(state);
});

// A litre at 400 is 0.4 per millilitre, 0 when rounded, so only the micros keep it. A sack is
// 900,000 / 5,000 = 180 per gram, found although the case of its label differs.
test.each([
  [12_500, 'liter', 'ml', 13, 12_500_000],
  [400, 'liter', 'ml', 0, 400_000],
  [25_000, 'gram', 'gram', 25_000, 25_000_000_000],
  [900_000, 'Sak', 'gram', 180, 180_000_000],
])('Rp %i for a %s costs %s %i', (price, unit, stockUnit, unit_cost_minor, unit_cost_micros) => {
  const cost = enteredCost(price, unit, stockUnit, [{ label: 'sak', factor: 5_000 }]);
  expect(cost).toEqual({ unit_cost_minor, unit_cost_micros });
});

test('a price for something that the unit doesn’t measure is no cost', () => {
  expect(enteredCost(400, 'liter', 'gram', [])).toBeNull();
});
