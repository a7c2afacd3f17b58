import { expect, test } from 'vitest';
import { linesFromBytes } from '../../printer/escposPreview';
import { renderSalesSummary } from '../../printer/slips/renderSalesSummary';
import { aRecentOrder, aRecentPayment } from '../recentOrder.fixture';
import { computeTxKpis } from '../states/txFigures';
import { salesSummaryFigures, summarySlipBytes } from './summarySlip';

test('a summary tells what came in, what went back and what is still owed', () => {
  const orders = [
    aRecentOrder({ grand_total: 30_001 }),
    aRecentOrder({ grand_total: 20_000, payments: [aRecentPayment({ amount: 20_000, refunded: 5_000 })] }),
    aRecentOrder({ grand_total: 40_000, open_debt_amount: 40_000 }),
    aRecentOrder({ grand_total: 90_000, status: 'voided' }),
  ];
  expect(salesSummaryFigures(orders, computeTxKpis(orders))).toEqual({
    grossRevenue: 50_001,
    refund: 5_000,
    revenue: 45_001,
    count: 2,
    avg: 22_501,
    debt: 40_000,
    debtCount: 1,
    refundCount: 1,
    voidCount: 1,
  });
});

const rowsOf = (slip: Uint8Array) => linesFromBytes(slip).flatMap(({ text }) => text || []);

test('the paper says what the screen does, also of refunds of earlier sales', () => {
  const orders = [aRecentOrder({ grand_total: 50_000 })];
  const issued = { amount_minor: 28_000, order_count: 2, by_method: [] };
  const figures = computeTxKpis(orders, issued);
  const day = { rangeLabel: 'Hari ini', orders, figures, printedAt: new Date(2026, 11, 23, 21, 0) };
  expect(rowsOf(summarySlipBytes({ ...day, lang: 'ID' }))).toEqual([
    'MERADIN',
    'RINGKASAN PENJUALAN',
    'Hari ini',
    '--------------------------------',
    'Penjualan              Rp 50.000',
    'Refund                -Rp 28.000',
    'Pesanan direfund               2',
    'Setelah refund         Rp 22.000',
    'Transaksi                      1',
    'Rata-rata bersih       Rp 22.000',
    '--------------------------------',
    'Utang                       Rp 0',
    'Transaksi utang                0',
    'Dibatalkan                     0',
    '--------------------------------',
    'Dicetak 23/12/26 21.00',
    expect.stringContaining('Meradin'),
  ]);
});

test('a long name is cut to what fits at twice the size, and each kind of money has its row', () => {
  const rows = rowsOf(
    renderSalesSummary({
      ...salesSummaryFigures([], computeTxKpis([])),
      tenantName: 'Kedai Kopi Serambi Nusantara Jaya',
      rangeLabel: '7 hari',
      printedAt: new Date(),
      payments: [{ label: 'Tunai', count: 2, amount: 50_000 }],
      toMoney: [{ label: 'Dibayar di muka', amount: 100_000 }],
      revenue: 150_000,
      cashierName: 'Sari',
    }),
  );
  expect(rows[0]).toBe('KEDAI KOPI SERA.');
  expect(rows).toContain('Tunai (2)              Rp 50.000');
  expect(rows).toContain('Kasir                       Sari');
  const money = ['Dibayar di muka       Rp 100.000', 'Uang diterima         Rp 150.000'];
  expect(rows).toEqual(expect.arrayContaining(money));
});
