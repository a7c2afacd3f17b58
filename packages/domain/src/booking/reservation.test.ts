import { expect, test } from 'vitest';
import { bookingBlockUntil, bookingNoShowAt, bookingRefund } from './reservation.ts';

const HOUR = 3_600;

test.each([
  [24, 50, 24 * HOUR, 15_001],
  [24, 50, 24 * HOUR - 1, 7_501],
  [null, 0, 1_000 * HOUR, 0],
  [0, 0, 0, 15_001],
])(
  'free up to %s hours and %i%% after, %i seconds ahead gives back %i',
  (cancelFullHours, pct, ahead, refund) => {
    const rule = { cancelFullHours, cancelPartialPct: pct };
    expect(bookingRefund({ rule, dpAmount: 15_001, reservedFor: 1e9, cancelledAt: 1e9 - ahead })).toEqual({
      refund,
      forfeit: 15_001 - refund,
    });
  },
);

test('cleaning prolongs the block and grace the wait', () => {
  expect(bookingBlockUntil(1_000, 10)).toBe(1_600);
  expect(bookingNoShowAt(1_000, 15)).toBe(1_900);
  expect(bookingNoShowAt(1_000, -5)).toBe(1_000);
});

test.each([
  ['a buffer', () => bookingBlockUntil(1_000, -1)],
  ['a refund above all', () => refundBy({ cancelPartialPct: 101 })],
  ['free hours', () => refundBy({ cancelPartialPct: 0, cancelFullHours: -1 })],
  ['a down payment', () => refundBy({ cancelPartialPct: 0 }, -1)],
])('refuses %s that can not be', (_, call) => {
  expect(call).toThrow(expect.objectContaining({ code: 'booking_rule_invalid' }));
});

const refundBy = (rule: { cancelPartialPct: number; cancelFullHours?: number }, dpAmount = 0) =>
  bookingRefund({ rule, dpAmount, reservedFor: 0, cancelledAt: 0 });
