import type { Promotion } from '@meradin/wire/promo/promotions';
import { expect, test } from 'vitest';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { aRecentOrder, aRecentPayment } from '../recentOrder.fixture';
import { correctableOf } from './correctable';
import { offersLost } from './offersLost';

const OPENED = '2026-12-23T01:00:00.000Z';
const before = '2026-12-22T10:00:00.000Z';
const since = '2026-12-23T02:00:00.000Z';

test.each([
  ['cash', since, 0, OPENED, 'yes'],
  ['cash', before, 0, OPENED, 'locked'],
  ['cash', since, 0, undefined, 'noShift'],
  ['cash', since, 5_000, OPENED, 'no'],
  // Neither till nor shift has a say in it.
  ['qris_dynamic', since, 0, OPENED, 'byCode'],
  ['qris_dynamic', before, 0, undefined, 'byCode'],
  ['tab', since, 0, OPENED, 'no'],
] as const)(
  'a payment by %s of %s, of which %i went back, in the shift since %s: %s',
  (method, processed_at, refunded, opened, expected) => {
    const payment = aRecentPayment({ method, processed_at, refunded, amount: 20_000 });
    expect(correctableOf(aRecentOrder({ payments: [payment] }), payment, opened)).toBe(expected);
  },
);

test.each([
  ['runs', OPENED, 'yes'],
  ['was counted, too', '2026-12-22T12:00:00.000Z', 'locked'],
])('a payment that came too late for its shift stands in one that %s', (_, late_shift_at, expected) => {
  const payment = aRecentPayment({ processed_at: before, late_shift_at });
  expect(correctableOf(aRecentOrder({ payments: [payment] }), payment, OPENED)).toBe(expected);
});

test.each([
  ['cash', 1],
  ['qris', 0],
])('an offer for QRIS is named when a bill turns out to be paid by %s', (method, count) => {
  const [id, usual] = ['qris', 'usual'];
  const applied = (promotion_id: string) => ({ promotion_id, name_localized: {}, amount_gross_minor: 1_000 });
  const order = { promo_totals: { promotions: [applied(id), applied(usual)] } } as unknown as RecentOrder;
  const offers = [
    { id, conditions: { payment_method: ['qris'] } },
    { id: usual, conditions: {} },
  ];
  expect(offersLost(order, offers as unknown as Promotion[], method)).toHaveLength(count);
});
