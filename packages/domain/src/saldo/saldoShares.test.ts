/*
 * Pins down how spending, paying out, refunding and correcting divide a balance between its paid
 * part and its bonus, above all at zero and where the division leaves a fraction.
 */
import { expect, test } from 'vitest';
import {
  saldoCashOutFace,
  saldoCorrectionMinusPaid,
  saldoRefundPaidShare,
  saldoSpendSplit,
} from './saldoShares.ts';

// 10_000 × 100_000 / 110_000 is 9_090.9; the paid share is rounded down and the bonus takes the
// remainder, so both add up to what was spent.
test.each([
  [110_000, 100_000, 110_000, 100_000, 10_000],
  [10_000, 100_000, 110_000, 9_090, 910],
  [10_000, 0, 110_000, 0, 10_000],
])('spending %i of %i paid and %i face', (spent, paid, face, paidShare, bonusShare) => {
  expect(saldoSpendSplit(spent, paid, face)).toEqual({ paidShare, bonusShare });
});

// With nothing paid, a cash-out of 0 equals the whole paid part; without its guard the function
// would remove all 10_000 of bonus.
test.each([
  [50_000, 100_000, 110_000, 55_000],
  [100_000, 100_000, 110_000, 110_000],
  [0, 100_000, 110_000, 0],
  [0, 0, 10_000, 0],
  [5_000, 0, 10_000, 0],
])('paying out %i of %i paid and %i face removes %i', (cashOut, paid, face, removed) => {
  expect(saldoCashOutFace(cashOut, paid, face)).toBe(removed);
});

test('a refund gives the paid part back in proportion', () => {
  expect(saldoRefundPaidShare(1_000, 3_000, 2_000)).toBe(666);
  expect(saldoRefundPaidShare(3_000, 3_000, 2_000)).toBe(2_000);
});

test('a correction uses up the bonus before the paid part', () => {
  expect(saldoCorrectionMinusPaid(3_000, 20_000, 25_000)).toBe(0);
  expect(saldoCorrectionMinusPaid(8_000, 20_000, 25_000)).toBe(3_000);
});
