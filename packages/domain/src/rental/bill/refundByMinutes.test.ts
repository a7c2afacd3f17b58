/*
 * Checks that refunding a line by minutes loses no money to rounding, and that minutes the line
 * doesn't have are refused.
 */
import { expect, test } from 'vitest';
import { rentalRefundByMinutes } from './refundByMinutes.ts';

/**
 * A negative service amount shows that shares round down: -33.3 becomes -34, so the first refund
 * takes -34 and the others -33.
 */
const line = { lineNet: 100_000, linePh: 10_000, lineService: -100, billedMinutes: 90 };

test('refunds in parts return exactly the line', () => {
  const parts = [0, 30, 60].map((alreadyMinutes) =>
    rentalRefundByMinutes({ ...line, alreadyMinutes, minutes: 30 }),
  );
  expect(parts.map(({ net }) => net)).toEqual([33_333, 33_333, 33_334]);
  expect(parts.map(({ ph }) => ph)).toEqual([3_333, 3_333, 3_334]);
  expect(parts.map(({ service }) => service)).toEqual([-34, -33, -33]);
});

// In turn: no minutes, 91 of 90, a negative start, and NaN, which fails each comparison.
test.each([
  [0, 0],
  [60, 31],
  [-1, 1],
  [0, Number.NaN],
])('with %i minutes refunded, %i more are refused', (alreadyMinutes, minutes) => {
  expect(() => rentalRefundByMinutes({ ...line, alreadyMinutes, minutes })).toThrow('refund_minutes_invalid');
});
