/*
 * Tests the plain functions behind the list of sales: the state a row shows, what a search finds,
 * how changes are merged, where rows and day headings stand, and how a range is called on paper.
 * Orders come from fixtures, and each case overrides just the fields it is about.
 */
import { expect, test } from 'vitest';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { translate } from '../../i18n/translate';
import { aRecentLine, aRecentOrder, aRecentPayment } from '../recentOrder.fixture';
import { formatWibRange } from './formatWibRange';
import { mergeChanges } from './mergeChanges';
import { foundBySlip, isFound } from './txFilters';
import { txRowState } from './txRowState';
import { DAY_HEIGHT, ROW_HEIGHT, txRows } from './txRows';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const back = (refunded: number) => [aRecentPayment({ refunded })];

// Several cases fit more than one state and so fix which wins: voided goes before refunded,
// overpaid before fully refunded. The refund of 10.000 is told as 9.800, since 200 of it was cash
// rounding.
test.each<[string, Partial<RecentOrder>, boolean?]>([
  ['Dibatalkan', { status: 'voided', payments: back(28_000), refund_count: 1 }, true],
  ['Utang belum lunas', { status: 'open', open_debt_amount: 5_000 }],
  ['Belum dibayar', { status: 'open', payments: [] }],
  ['Dibayar sebagian', { status: 'open', payments: [aRecentPayment({ amount: 5_000 })] }],
  ['Refund Rp 9.800', { payments: back(10_000), refund_cash_rounding_minor: 200 }],
  ['Direfund', { payments: back(28_000) }, true],
  ['Refund sebagian', { payments: [], refund_count: 1 }],
  ['Lebih bayar', { overpaid_minor: 28_000, payments: back(28_000), fully_refunded: true }],
  ['Belum terkirim', { id: 'sale-local-1' }],
])('a row says "%s"', (label, more, strike) => {
  // Strike is checked only where a case names it; the others say nothing about it.
  expect(txRowState(aRecentOrder(more), t)).toMatchObject({ label, ...(strike && { strike }) });
});

test('what was paid ahead in full is paid, though nobody has fetched it', () => {
  expect(txRowState(aRecentOrder({ status: 'open' }), t)).toBeNull();
});

// An amount is found from its start: "86.5" begins 86500, while "6.500" lies inside it and a lone
// "8" is too little. A table needs its whole code, so "meja 1" doesn't bring up table 10. The
// platform's reference is found by its last digits, but not the platform by its name.
test.each([
  ['86500', true],
  ['Rp 86.5', true],
  ['8', false],
  ['6.500', false],
  ['offline-0007', true],
  ['ani', true],
  ['Meja 10', true],
  ['meja 1', false],
  ['latte', true],
  ['teh', false],
  ['1873', true],
  ['f-20431873', true],
  // The till itself means an order by its own number so.
  ['#1873', false],
  ['gofood', false],
])('"%s" finds it: %s', (text, found) => {
  const lines = [aRecentLine({ line_total: 86_500 })];
  const order = aRecentOrder({
    lines,
    local_receipt_number: 'OFFLINE-0007',
    table_code: '10',
    customer_name: 'Ani',
    sales_platform: 'gofood',
    platform_order_ref: 'F-20431873',
  });
  expect(isFound(order, text, 'ID')).toBe(found);
});

// The slip is named only when it is what matched: "0012" is the order's own number, so there is
// nothing to explain.
test.each([
  ['0007', 'OFFLINE-0007'],
  ['0012', undefined],
  ['ani', undefined],
])('"%s" finds it by the paper %s', (text, slip) => {
  const order = aRecentOrder({ order_number: '0012', local_receipt_number: 'OFFLINE-0007' });
  expect(foundBySlip(order, text)).toBe(slip);
});

/**
 * The hour alone does as updated_at, because mergeChanges only asks whether it differs from the
 * known one.
 */
const at = (id: string, hour: string, more: Partial<RecentOrder> = {}) =>
  aRecentOrder({ id, closed_at: `2026-03-02T${hour}:00:00.000Z`, updated_at: hour, ...more });
/**
 * The start belongs to the period, the end doesn't. Both are compared with closed_at as text, so
 * all must be written in the same ISO form.
 */
const period = { from: '2026-03-02T00:00:00.000Z', to: '2026-03-03T00:00:00.000Z' };

test('what has changed takes its place among the sales of the period', () => {
  const orders = [at('b', '05'), at('a', '03')];
  const ids = (changed: RecentOrder[]) => mergeChanges(orders, changed, period)?.map(({ id }) => id);
  // The sale of 04 lands between 05 and 03; b comes with the updated_at already known and counts
  // as no news.
  expect(ids([at('c', '04'), at('b', '05')])).toEqual(['b', 'c', 'a']);
  // Here toBe asks for the very same array, not an equal one: nothing new must not look like a new
  // list.
  expect(mergeChanges(orders, [at('b', '05')], period)).toBe(orders);
  expect(mergeChanges(orders, [at('d', '01', { closed_at: null })], period)).toBe(orders);
  // Either of these means money went back, so the merge gives null and ids turns that into
  // undefined.
  const gaveBack = [{ refund_count: 1 }, { status: 'voided' as const }];
  expect(gaveBack.map((more) => ids([at('a', '03', { updated_at: '06', ...more })]))).toEqual([
    undefined,
    undefined,
  ]);
});

test('the days of the outlet stand above their sales, each row where the list expects it', () => {
  // At 420 minutes ahead it is 17:00 on 2 March. The sale of 18:00 UTC falls at 01:00 on 3 March,
  // those of 16:00 and 15:00 on 2 March, which makes two headings.
  const now = Date.parse('2026-03-02T10:00:00.000Z');
  const paidDebt = at('b', '16', { kind: 'debt_settlement' });
  const rows = txRows([at('c', '18'), paidDebt, at('a', '15')], 420, now);
  // The second day has two rows but counts one: a settled debt is listed without being a sale.
  expect(rows.map((row) => row.kind === 'day' && row.count)).toEqual([1, false, 1, false, false]);
  // Each offset is the sum of the heights above it, headings and rows alike.
  expect(rows.map(({ kind, offset }) => [kind, offset])).toEqual([
    ['day', 0],
    ['order', DAY_HEIGHT],
    ['day', DAY_HEIGHT + ROW_HEIGHT],
    ['order', 2 * DAY_HEIGHT + ROW_HEIGHT],
    ['order', 2 * DAY_HEIGHT + 2 * ROW_HEIGHT],
  ]);
  // Found by a search, it could be of any day but today.
  expect(txRows([at('a', '15')], 420, now)).toHaveLength(1);
  // By the outlet's clock this one is of 3 March, not of today, so even alone it gets a heading.
  expect(txRows([at('a', '18')], 420, now)).toHaveLength(2);
});

// 17:00 UTC plus 420 minutes is midnight, and the end less a millisecond is still the 23rd, hence
// a single day. An end that can't be parsed becomes NaN, on which the formatter throws, and the
// label is empty.
test.each([
  ['2026-12-22T17:00:00Z', '2026-12-23T17:00:00Z', 420, 'Rabu, 23 Desember 2026'],
  ['2026-12-16T17:00:00Z', '2026-12-23T17:00:00Z', 420, '17 Des – 23 Des 2026'],
  // Papua is two hours ahead of Jakarta.
  ['2026-12-22T15:00:00Z', '2026-12-23T15:00:00Z', 540, 'Rabu, 23 Desember 2026'],
  ['2026-12-22T17:00:00Z', 'kapan-kapan', 420, ''],
])('paper calls %s to %s by its days', (from, to, offsetMin, label) => {
  expect(formatWibRange(from, to, offsetMin)).toBe(label);
});
