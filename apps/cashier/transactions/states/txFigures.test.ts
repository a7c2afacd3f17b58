/*
 * Checks the sums over listed orders: takings, mix of methods, percent shares and what can still
 * be refunded. Each test builds its orders with `paidBy`, and the figures are derived from them
 * without shared state.
 */
import { expect, test } from 'vitest';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { aRecentOrder, aRecentPayment } from '../recentOrder.fixture';
import { computeMethodMix, computeTenderSplit, computeTxKpis, isRefundableOrder } from './txFigures';
import { txStateOf } from './txState';

/**
 * `more` is spread last, so a `grand_total` in it replaces `amount`, while the payment keeps its
 * own.
 */
const paidBy = (method: string, amount: number, more: Partial<RecentOrder> = {}, refunded = 0) =>
  aRecentOrder({ grand_total: amount, payments: [aRecentPayment({ method, amount, refunded })], ...more });

test('only what was sold and paid counts', () => {
  const orders = [
    paidBy('cash', 100_000, {}, 10_000),
    paidBy('cash', 40_000, { no_sale: true }),
    paidBy('cash', 5_000, { open_debt_amount: 5_000 }),
    paidBy('cash', 5_000, { status: 'voided' }),
    paidBy('cash', 5_000, { status: 'open' }),
    paidBy('cash', 5_000, { kind: 'debt_settlement' }),
  ];
  // Only the first two orders are realised: 100,000 + 40,000. The `no_sale` one adds to the gross
  // but not to the count.
  expect(computeTxKpis(orders)).toMatchObject({
    gross: 140_000,
    refundTotal: 10_000,
    net: 130_000,
    count: 1,
  });
  expect(computeMethodMix(orders)).toEqual([{ family: 'cash', amount: 130_000 }]);
  const issued = { amount_minor: 30_000, by_method: [{ method: 'manual_edc', amount_minor: 30_000 }] };
  expect(computeTxKpis(orders, issued).net).toBe(110_000);
  // With the period's refunds given, the 10,000 on the payment itself is ignored, else it would be
  // taken off twice. A family may then fall below zero.
  expect(computeMethodMix(orders, issued)).toEqual([
    { family: 'cash', amount: 140_000 },
    { family: 'kartu', amount: -30_000 },
  ]);
});

test('the change of a deposit is no refund', () => {
  const order = paidBy('qris', 90_000, { grand_total: 50_000, dp_paid_out: { cash: 40_000 } }, 40_000);
  const issued = { amount_minor: 0, by_method: [] };
  expect(txStateOf(order)).toBe('paid');
  // 40,000 refunded less 40,000 paid out of the deposit leaves nothing given back.
  expect(computeTxKpis([order])).toMatchObject({ refundTotal: 0, refundCount: 0, net: 50_000 });
  expect(computeMethodMix([order], issued)).toEqual([
    { family: 'cash', amount: -40_000 },
    { family: 'qris', amount: 90_000 },
  ]);
});

// Halves round up: 1 of 8 is 12.5, so 13.
test.each([
  [1, 2, 33],
  [2, 1, 67],
  [1, 7, 13],
])('cash %i beside %i by card is %i percent', (cash, card, percent) => {
  const split = computeTenderSplit([paidBy('cash', cash), paidBy('card', card)]);
  expect(split).toMatchObject({ cashPct: percent, nonCashPct: 100 - percent, pointsPct: 0 });
});

test('the shares make a hundred, also where all of them are rounded up', () => {
  // 60.5 and 39.5 would round to 61 and 40; points are capped at what cash leaves, 39.
  expect(computeTenderSplit([paidBy('cash', 121), paidBy('loyalty_points', 79)])).toEqual({
    cashPct: 61,
    pointsPct: 39,
    nonCashPct: 0,
    pointsMinor: 79,
  });
  expect(computeTenderSplit([])).toBeNull();
});

test('a debt counts as what it was paid by in the end', () => {
  const settled = paidBy('cash', 120_000, { kind: 'debt_settlement' });
  // The settlement moves its amount from debt to cash, and debt stops at zero though 120,000
  // exceeds the 100,000 owed.
  expect(computeTenderSplit([paidBy('tab', 100_000), settled])).toMatchObject({ cashPct: 100 });
});

test('money can go back as long as some of it is here', () => {
  expect(isRefundableOrder(paidBy('cash', 10_000, {}, 4_000))).toBe(true);
  expect(isRefundableOrder(paidBy('cash', 10_000, {}, 10_000))).toBe(false);
  expect(isRefundableOrder(paidBy('cash', 10_000, { kind: 'rental_dp' }))).toBe(false);
});
