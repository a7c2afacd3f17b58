import type { SalesReport, SalesSummary } from '@meradin/wire/reports/salesReports';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { compareFigure, type SalesFigure } from './comparison';
import { paymentRows, reconcile, salesToMoney, taxTiles } from './salesFigures';
import { fillHours, soldSince, weekdayRows } from './timeTables';

const aSummary = (more: Partial<SalesSummary> = {}): SalesSummary => ({
  received_minor: 0,
  paid_ahead_minor: 0,
  debts_paid_minor: 0,
  gross_sales_minor: 0,
  net_sales_minor: 0,
  refund_amount_minor: 0,
  refund_rounding_minor: 0,
  refund_pretax_minor: 0,
  refund_count: 0,
  transactions_count: 1,
  guest_count: 1,
  average_ticket_minor: 0,
  items_sold: 0,
  discount_total_minor: 0,
  void_count: 0,
  tip_total_minor: 0,
  delivery_total_minor: 0,
  rounding_total_minor: 0,
  unpaid_minor: 0,
  ...more,
});

const noTaxes = {
  ppn_total_minor: 0,
  pb1_total_minor: 0,
  pajak_hiburan_total_minor: 0,
  refunded_total_minor: 0,
  service_charge_total_minor: 0,
};
const taxes = {
  ...noTaxes,
  pb1_total_minor: 6_000,
  pajak_hiburan_total_minor: 2_000,
  refunded_total_minor: 2_000,
  service_charge_total_minor: 5_000,
};

test('goods, taxes and charges less refunds, with what was paid ahead and owed, are the money received', () => {
  const summary = aSummary({
    gross_sales_minor: 116_000,
    net_sales_minor: 80_000,
    tip_total_minor: 1_000,
    refund_amount_minor: 23_150,
    refund_rounding_minor: 150,
    refund_pretax_minor: 20_000,
    unpaid_minor: 30_000,
    received_minor: 155_000,
    paid_ahead_minor: 100_000,
    debts_paid_minor: 12_000,
  });
  const money = [
    ['ops.reports.money.ahead', 100_000],
    ['ops.reports.money.debts', 12_000],
    ['ops.reports.money.unpaid', -30_000],
    ['ops.reports.money.used', -20_000],
  ];
  expect(reconcile({ summary, taxes })).toEqual([
    ['ops.reports.reconcile.net', 80_000],
    ['ops.reports.reconcile.tax', 8_000],
    ['ops.reports.reconcile.service', 5_000],
    ['ops.reports.reconcile.tip', 1_000],
    ['ops.reports.reconcile.refund', -1_000],
    ...money,
  ]);
  const sold = [
    ['ops.reports.kpi.beforeRefund', 116_000],
    ['ops.reports.kpi.refund', -23_000],
  ];
  expect(salesToMoney(summary)).toEqual([...sold, ...money]);
  expect(salesToMoney(aSummary({ gross_sales_minor: 5, received_minor: 5 }))).toEqual([]);
});

test('payments stand by what stayed, and debts among them', () => {
  const by_payment_method = [
    { method: 'cash', count: 3, gross_minor: 90_000, refunded_minor: 80_000 },
    { method: 'tab', count: 1, gross_minor: 50_000, refunded_minor: 0 },
    { method: 'qris', name: 'QRIS BCA', count: 1, gross_minor: 20_000, refunded_minor: 0 },
  ];
  expect(paymentRows({ by_payment_method }).map(({ method, amount }) => [method, amount])).toEqual([
    ['tab', 50_000],
    ['qris', 20_000],
    ['cash', 10_000],
  ]);
});

test('a shop sees PPN alone where there is nothing else', () => {
  expect(taxTiles(noTaxes, true).map(({ key }) => key)).toEqual(['ppn']);
  expect(taxTiles(taxes, false).map(({ key }) => key)).toEqual(['pb1', 'entertainment', 'service']);
});

const beside = (now: Partial<SalesSummary>, before: Partial<SalesSummary>, figure: SalesFigure) =>
  compareFigure(
    {
      summary: aSummary(now),
      previous_period: { summary: aSummary(before) } as SalesReport['previous_period'],
    },
    figure,
    'ID',
    (key, params) => translate(key, 'ID', params),
  );

test.each([
  [150, 100, 'received', '↑ 50,0% dari Rp 100', 'up'],
  [50, 100, 'received', '↓ 50,0% dari Rp 100', 'down'],
  [1_005, 1_000, 'received', 'sama seperti Rp 1.000', 'flat'],
  [1_006, 1_000, 'received', '↑ 0,6% dari Rp 1.000', 'up'],
  [100, -20_000, 'received', 'sebelumnya −Rp 20.000', 'up'],
] as const)('%i after %i reads %s', (now, before, figure, text, tone) => {
  expect(beside({ received_minor: now }, { received_minor: before }, figure)).toEqual({ text, tone });
});

test('more refunds are bad news, and only the money says that it is new', () => {
  expect(beside({ refund_amount_minor: 2 }, { refund_amount_minor: 1 }, 'refund')?.tone).toBe('down');
  const afterNone = beside({ refund_amount_minor: 2 }, { transactions_count: 9 }, 'refund');
  expect(afterNone).toEqual({ text: 'sebelumnya Rp 0', tone: 'down' });
  const nothing = { transactions_count: 0 };
  expect(beside({ received_minor: 9 }, nothing, 'received')?.text).toBe('Belum ada pembanding');
  expect(beside({ transactions_count: 9 }, nothing, 'transactions')).toBeNull();
});

test('hours without a sale stand between the others, those after midnight last', () => {
  const hour = (at: number) => ({ hour: at, gross: 5, received: 5, tx_count: 1 });
  expect(fillHours([hour(9), hour(12)]).map(({ gross }) => gross)).toEqual([5, 0, 0, 5]);
  expect(fillHours([hour(1), hour(22)], [23], 4).map((row) => row.hour)).toEqual([22, 23, 0, 1]);
  expect(fillHours([])).toEqual([]);
});

test('the days before a shop’s first sale are none of its weekdays; those of an older one are', () => {
  const day = (date: string, tx_count: number) => ({ date, tx_count, gross: 0, net: 0, received: 0 });
  const by_day = [day('2027-01-02', 0), day('2027-01-04', 4), day('2027-01-06', 1)];
  const after = (transactions_count: number) => ({
    by_day,
    previous_period: { from: '', to: '', by_day: [], by_hour: [], summary: aSummary({ transactions_count }) },
  });
  expect([0, 9].map((before) => soldSince(after(before), '2026-12-14'))).toEqual([
    '2027-01-04',
    '2026-12-14',
  ]);
});

test('a weekday counts by each of its days', () => {
  const rows = weekdayRows([{ dow: 1, gross: 300, tx_count: 4 }], '2026-03-02', '2026-03-09');
  expect(rows[0]).toEqual({ dow: 1, days: 2, gross: 300, tx: 4, avg: 150 });
  expect(rows.map(({ dow }) => dow)).toEqual([1, 2, 3, 4, 5, 6, 0]);
  const running = { date: '2026-03-09', gross: 20, net: 20, received: 20, tx_count: 1 };
  const soFar = weekdayRows([{ dow: 1, gross: 300, tx_count: 4 }], '2026-03-02', '2026-03-09', running);
  expect(soFar[0]).toEqual({ dow: 1, days: 1, gross: 280, tx: 3, avg: 280 });
});
