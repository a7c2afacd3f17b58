/*
 * Puts stock arrivals through the costing functions and compares rounded averages, the amounts of
 * unknown cost and the difference booked for goods sold before they came in. The table cases share
 * one base level and one base inflow, and override just the fields that matter to them. A property
 * test then chains random inflows, passing the state left by one into the next.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import {
  applyLevelInflow,
  receiptTrueUp,
  type StockInflow,
  type StockLevel,
  wacBlendMicros,
} from './stockInflow.ts';

const aLevel = (level: Partial<StockLevel>): StockLevel => ({
  quantity: '10',
  avg_micros: 1_000_000,
  unknown_counted: '',
  unknown_received: '',
  ...level,
});
const anInflow = (inflow: Partial<StockInflow>): StockInflow => ({
  quantity: '10',
  cost_micros: 2_000_000,
  cost_unknown: false,
  source: 'receipt',
  ...inflow,
});

// Five at 1,000,000 and ten at 2,000,000 make 25,000,000 / 15, rounded to 1,666,667. With zero or
// less on hand the old average has no weight, so the incoming cost stands alone.
test.each([
  ['10', false, false, 1_500_000],
  ['5', false, false, 1_666_667],
  ['0', false, false, 2_000_000],
  ['-5', false, false, 2_000_000],
  ['10', true, false, 1_000_000],
  ['10', false, true, 2_000_000],
])('%s on hand blend to an average (keep %s, take %s) of %i', (onHand, keep, take, average) => {
  expect(wacBlendMicros(onHand, 1_000_000, '10', 2_000_000, keep, take)).toBe(average);
});

describe('stock of unknown cost', () => {
  const unknown = { cost_micros: 0, cost_unknown: true };

  // From -7, ten more leave 3, so the received amount grows by 3 and not by 10. From -12 the level
  // is still negative afterwards, and nothing is added.
  test.each<[string, string, string, string, string]>([
    ['10', 'count', '20', '12', '3'],
    ['10', 'receipt', '20', '2', '13'],
    // Seven of the ten were sold before they came in.
    ['-7', 'receipt', '3', '2', '6'],
    ['-12', 'count', '-2', '2', '3'],
  ])('adds to a level of %s by a %s', (quantity, source, after, counted, received) => {
    const level = aLevel({ quantity, unknown_counted: '2', unknown_received: '3' });
    expect(applyLevelInflow(level, anInflow({ ...unknown, source }))).toEqual({
      state: { quantity: after, avg_micros: 1_000_000, unknown_counted: counted, unknown_received: received },
      valued_counted: '0',
      valued_received: '0',
    });
  });

  test('is valued by the first known cost', () => {
    const level = aLevel({ unknown_counted: '1.5', unknown_received: '3.5' });
    // Only 10 - 5 = 5 had a known cost, so the average is (5 × 1,000,000 + 15 × 2,000,000) / 20.
    expect(applyLevelInflow(level, anInflow({}))).toEqual({
      state: { quantity: '20', avg_micros: 1_750_000, unknown_counted: '0', unknown_received: '0' },
      valued_counted: '1.5',
      valued_received: '3.5',
    });
  });

  test('stays unknown when goods come in for free', () => {
    const level = aLevel({ unknown_counted: '5' });
    const { state, valued_counted } = applyLevelInflow(level, anInflow({ quantity: '5', cost_micros: 0 }));
    // The five of unknown cost stay out of the weights: (5 × 1,000,000 + 5 × 0) / 10 = 500,000,
    // although 15 are on hand.
    expect(state).toEqual({
      quantity: '15',
      avg_micros: 500_000,
      unknown_counted: '5',
      unknown_received: '0',
    });
    expect(valued_counted).toBe('0');
  });
});

test('the average stays within the costs that came in', () => {
  const inflows = fc.array(
    fc.record({
      quantity: fc.integer({ min: 1, max: 1e9 }).map((thousandths) => (thousandths / 1_000).toFixed(3)),
      cost_micros: fc.integer({ min: 1, max: 1e12 }),
      cost_unknown: fc.boolean(),
      source: fc.constantFrom('count', 'receipt'),
    }),
    { minLength: 1, maxLength: 10 },
  );
  fc.assert(
    fc.property(inflows, (all) => {
      const costs = all.map((inflow) => inflow.cost_micros);
      // An inflow of unknown cost leaves the average as it was, so the starting average has to be
      // one of the costs or it could lie outside the bounds.
      const start = aLevel({ quantity: '0', avg_micros: costs[0]! });
      const { avg_micros } = all.reduce((level, inflow) => applyLevelInflow(level, inflow).state, start);
      expect(avg_micros).toBeGreaterThanOrEqual(Math.min(...costs));
      expect(avg_micros).toBeLessThanOrEqual(Math.max(...costs));
    }),
  );
});

// -3 × (1,000,000 - 1,500,000) micros is 1.5 rupiah, booked as 2 up; at 500,000 it is -1.5, booked
// as 2 down. Halves are expected to round away from zero on both sides.
test.each([
  ['-3', 1_500_000, false, 2, 0],
  ['-3', 500_000, false, 0, 2],
  ['3', 1_500_000, false, 0, 0],
  ['-3', 1_500_000, true, 0, 0],
])('goods for a level of %s at %i (skip %s) book %i up and %i down', (onHand, cost, skip, up, down) => {
  expect(receiptTrueUp(onHand, 1_000_000, cost, skip)).toEqual({ up_minor: up, down_minor: down });
});
