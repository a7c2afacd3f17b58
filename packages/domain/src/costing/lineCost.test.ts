/*
 * These cases pin the sums of a line's cost in micros and their rounding to whole amounts, first
 * for the parts of a line and then for a bundle over its children.
 */
import { expect, test } from 'vitest';
import { costLine, rollUpBundle } from './lineCost.ts';

test('keeps what untracked ingredients are thought to cost apart', () => {
  const parts = [
    { quantity: '0.3335', unit_cost_micros: 1_001, tracked: true },
    { quantity: '2', unit_cost_micros: 750_000, tracked: true },
    { quantity: '10', unit_cost_micros: 49_999, tracked: false },
  ];
  // The first part is 333.8335, rounded to 334 before the sum. The whole amounts come from the
  // sums: 1.500334 gives 2 and 0.49999 gives 0.
  expect(costLine(parts)).toEqual({
    part_micros: [334, 1_500_000, 499_990],
    tracked_micros: 1_500_334,
    tracked_minor: 2,
    estimated_micros: 499_990,
    estimated_minor: 0,
  });
});

test('refuses costs that no longer add up exactly', () => {
  // One such part is still an exact integer; only the sum of two passes the limit.
  const part = { quantity: '1', unit_cost_micros: Number.MAX_SAFE_INTEGER, tracked: true };
  expect(() => costLine([part, part])).toThrow(expect.objectContaining({ code: 'recipe_cost_overflow' }));
});

test('a bundle costs what its contents cost', () => {
  const bundle = { tracked_micros: 9_000_000, estimated_micros: 0, status: 'none' } as const;
  const coffee = { tracked_micros: 3_000_000, estimated_micros: 400_000, status: 'estimated' } as const;
  const cake = { tracked_micros: 2_500_000, estimated_micros: 200_000, status: 'uncosted' } as const;
  // The bundle's own 9,000,000 is left out. Estimates are summed before rounding: 0.4 + 0.2 gives
  // 1, where rounding each child first would give 0.
  expect(rollUpBundle(bundle, [coffee, cake])).toEqual({
    tracked_micros: 5_500_000,
    tracked_minor: 6,
    estimated_micros: 600_000,
    estimated_minor: 1,
    status: 'partial',
  });
  expect(rollUpBundle(coffee, [])).toMatchObject({ tracked_minor: 3, status: 'estimated' });
});
