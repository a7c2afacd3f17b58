import { expect, test } from 'vitest';
import { closeNeedsManager, denomSum, expectedCashTerms, zeroCountGuard } from './drawerCount.ts';

test.each([
  [{ 100000: 2, 5000: 3, receh: 1_500 }, 216_500],
  [{ 20000: 2.7 }, 40_000],
  [{ 20000: -1, abc: 4, 0: 9, 50000: Number.NaN }, 0],
])('counts %o', (count, cash) => {
  expect(denomSum(count)).toBe(cash);
});

test.each([
  [-50_000, 50_000, true],
  [-49_999, 50_000, false],
  [60_000, 50_000, true],
  [1, 0, true],
  [0, 0, false],
  [-900_000, undefined, false],
  [-900_000, null, false],
])('a difference of %i with a threshold of %s needs a manager: %s', (variance, threshold, expected) => {
  expect(closeNeedsManager(variance, threshold)).toBe(expected);
});

test.each([
  [{ expected: 100, counted: 0, emptyConfirmed: false }, true],
  [{ expected: 100, counted: 0, emptyConfirmed: true }, false],
  [{ expected: 0, counted: 0, emptyConfirmed: false }, false],
  [{ expected: 100, counted: 1, emptyConfirmed: false }, false],
])('%o waits for a count: %s', (close, expected) => {
  expect(zeroCountGuard(close)).toBe(expected);
});

test.each([
  [1_200_000, { out: 0, otherIn: 100_000 }],
  [1_100_000, { out: 0, otherIn: 0 }],
  [1_000_000, { out: 100_000, otherIn: 0 }],
])('explains %i in the drawer', (expected_cash, rest) => {
  const terms = expectedCashTerms({ expected_cash, opening_float: 200_000, cash_sales: 900_000 });
  expect(terms).toEqual({ expected: expected_cash, opening: 200_000, cashIn: 900_000, named: [], ...rest });
});

test('what has a name of its own is no other cash', () => {
  const report = { expected_cash: 200_000, opening_float: 200_000, cash_sales: 28_000 };
  expect(expectedCashTerms({ ...report, cash_terms: { inFloat: -28_000 } })).toMatchObject({
    named: [['inFloat', -28_000]],
    out: 0,
    otherIn: 0,
  });
});

test('cash that came for no goods is no sale', () => {
  const report = { expected_cash: 328_000, opening_float: 200_000, cash_sales: 128_000 };
  expect(expectedCashTerms({ ...report, cash_not_sold: { saldo_topup: 100_000 } })).toMatchObject({
    cashIn: 28_000,
    named: [['saldo_topup', 100_000]],
    out: 0,
    otherIn: 0,
  });
});

test('cash that came in doesn’t hide what went out', () => {
  const report = { expected_cash: 310_000, opening_float: 200_000, cash_sales: 100_000 };
  expect(expectedCashTerms({ ...report, cash_in: 50_000, cash_out: 50_000 })).toMatchObject({
    out: 50_000,
    // 10.000 came from elsewhere, such as stored value.
    otherIn: 60_000,
  });
});
