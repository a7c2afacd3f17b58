/*
 * Checks how one cash payment is spread over several preorders. Fixed cases pin down which part
 * carries the rounding, the tender and the change, and a property then holds the sums together for
 * random amounts. Two roundings are shared by the tests: a fine one to the nearest 500, and a
 * coarse one down to 10,000 that can cut more than a single part holds.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import type { MomentRounding } from './momentRounding.ts';
import { planHandover } from './planHandover.ts';

const step500: MomentRounding = { outlet: 'none', cashStep: 500, cashDirection: 'nearest' };
const down10k: MomentRounding = { outlet: 'none', cashStep: 10_000, cashDirection: 'down' };

// The sum of 45,300 goes to 45,500. The first part uses up 30,200 of the 50,000, so the second
// shows 19,800 tendered, of which 15,300 is its own.
test('the last paying preorder carries the rounding, the tender and the change', () => {
  expect(planHandover([30_200, 15_100, 0], 50_000, step500)).toEqual({
    momentTotal: 45_500,
    momentRounding: 200,
    parts: [
      { amount: 30_200, tendered: null, change: null, rounding: 0 },
      { amount: 15_300, tendered: 19_800, change: 4_500, rounding: 200 },
      { amount: 0, tendered: null, change: null, rounding: 0 },
    ],
  });
});

// Down to 10,000 takes 5,000 off 14,000 and 1,000: the last can't carry that whole, so the first
// does.
test.each<[string, number[], MomentRounding, number[]]>([
  ['up on the last one', [120, 130], { ...step500, outlet: 'nearest_500' }, [120, 380]],
  ['down on the last one that can carry it', [14_000, 1_000], down10k, [9_000, 1_000]],
  ['down over several, the last one first', [4_000, 3_000, 2_000], down10k, [0, 0, 0]],
  ['nothing when nothing is owed', [0, 0], step500, [0, 0]],
])('rounds %s', (_, amounts, rounding, paid) => {
  expect(planHandover(amounts, null, rounding).parts.map((part) => part.amount)).toEqual(paid);
});

test('gives the whole tender back when nothing is owed', () => {
  const { parts } = planHandover([0, 0], 20_000, step500);
  expect(parts.at(-1)).toEqual({ amount: 0, tendered: 20_000, change: 20_000, rounding: 0 });
});

// 45,400 would cover the plain 45,300 but not the 45,500 it rounds to.
test('refuses a tender below the rounded total', () => {
  expect(() => planHandover([45_300], 45_400, step500)).toThrow(
    expect.objectContaining({ code: 'tender_short' }),
  );
});

test('what is paid and given back adds up, and nobody pays less than nothing', () => {
  const amounts = fc.array(fc.nat(2_000), { minLength: 1, maxLength: 6 });
  const roundings = fc.constantFrom(step500, down10k, { ...step500, cashDirection: 'up' as const });
  fc.assert(
    fc.property(amounts, roundings, fc.nat(5_000), (owed, rounding, extra) => {
      const { momentTotal } = planHandover(owed, null, rounding);
      const { parts } = planHandover(owed, momentTotal + extra, rounding);
      expect(addAmounts(parts.map((part) => part.amount))).toBe(momentTotal);
      expect(Math.min(...parts.map((part) => part.amount))).toBeGreaterThanOrEqual(0);
      // Nulls drop out while a change of 0 stays, so this also proves that exactly one part gives
      // change.
      expect(parts.flatMap((part) => part.change ?? [])).toEqual([extra]);
    }),
  );
});
