/*
 * Checks cancellation fees for several bills, for one bill under a cap, and the base they are
 * taken of.
 */
import { expect, test } from 'vitest';
import { preorderCancelFee, preorderCancelFeeBase, visitCancelFees } from './cancelFee.ts';

// A fixed fee falls on the first bill above 0. Ten percent of 55,555 is 5,555.5, rounded up to
// 5,556.
test.each([
  ['fixed', 20_000, [10_000, 50_000], [10_000, 0]],
  ['fixed', 20_000, [0, 50_000], [0, 20_000]],
  ['percent', 1_000, [55_555, -100], [5_556, 0]],
  ['none', 20_000, [50_000], [0]],
])('a %s fee of %i on %j is %j', (kind, value, bases, fees) => {
  expect(visitCancelFees(kind, value, bases)).toEqual(fees);
});

// A cap stands below 100,000 − 999 = 99,001; at 99,001 itself nothing is charged.
test.each([
  ['percent', 1_000, 50_000, 10_000],
  ['percent', 1_000, 4_000, 4_000],
  ['percent', 1_000, 0, 0],
  ['fixed', 20_000, 99_000, 20_000],
  ['fixed', 20_000, 99_001, 0],
])('a %s fee of %i on 100.000 with a cap of %i is %i', (kind, value, cap, fee) => {
  expect(preorderCancelFee(kind, value, 100_000, cap)).toBe(fee);
});

test('takes the rounding off the bill, and never goes below 0', () => {
  expect(preorderCancelFeeBase(45_500, 200)).toBe(45_300);
  expect(preorderCancelFeeBase(0, 200)).toBe(0);
});
