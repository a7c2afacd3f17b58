/*
 * Checks rounding from the single step up to what a bill owes: roundByPolicy for the arithmetic,
 * roundGrandTotal for which rounding applies and for the smallest charge, billDue for what is left
 * after payments.
 */
import { expect, test } from 'vitest';
import {
  billDue,
  type CashRounding,
  type OutletRounding,
  roundByPolicy,
  roundGrandTotal,
} from './cashRounding.ts';

test.each<[number, number, CashRounding['direction'], number]>([
  [1_250, 100, 'nearest', 1_300],
  [1_249, 100, 'nearest', 1_200],
  [1_201, 100, 'up', 1_300],
  [1_299, 100, 'down', 1_200],
  [1_300, 100, 'up', 1_300],
  [1_250, 0, 'up', 1_250],
  [0, 100, 'up', 0],
])('rounds %i by %i %s', (amount, step, direction, rounded) => {
  // The adjustment carries a sign: 1,250 to 1,300 gives 50, and 1,249 to 1,200 gives -49.
  expect(roundByPolicy(amount, step, direction)).toEqual({ rounded, adjustment: rounded - amount });
});

test.each<[OutletRounding | null, CashRounding | null, number]>([
  ['nearest_500', { step: 100, direction: 'up' }, 1_000],
  ['nearest_100', null, 1_200],
  ['none', { step: 100, direction: 'up' }, 1_300],
  [null, { step: 100, direction: 'up' }, 1_300],
  [null, null, 1_249],
])('outlet rounding %s goes before cash rounding %j', (outletRounding, cashRounding, rounded) => {
  // 1,249 lies 249 above 1,000, just under half of 500, so it falls. 'none' and null both hand
  // over to the cash rounding.
  expect(roundGrandTotal(1_249, cashRounding, outletRounding)).toBe(rounded);
});

test('a single copy for 200 rupiah costs the smallest coin, and nothing costs nothing', () => {
  const costs = [200, 249, 0].map((amount) => roundGrandTotal(amount, null, 'nearest_500'));
  expect(costs).toEqual([500, 500, 0]);
  expect(roundGrandTotal(400, { step: 500, direction: 'down' }, null)).toBe(500);
});

test.each([
  [20_000, 10_500],
  [31_000, 0],
])('a bill of 30,250 with running time and %i paid owes %i', (paidToDate, due) => {
  // 20,250 and 10,000 are summed before rounding; 250 over is exactly half a step, so 30,250
  // becomes 30,500. Paying more than that leaves 0, not a negative amount.
  const bill = {
    unrounded: 20_250,
    time: 10_000,
    cashRounding: null,
    outletRounding: 'nearest_500',
  } as const;
  expect(billDue({ ...bill, paidToDate })).toBe(due);
});
