/*
 * Renders Z reports from made-up summaries and compares the text rows that come out of the printer
 * bytes. Each test overrides a few fields of one base summary whose sums agree, so that a changed
 * row can be traced to its override. The expected rows pin the labels, the order, the widths and
 * which zero amounts are left out. The last test leaves the renderer aside and checks the text of
 * a shared slip.
 */
import { beforeAll, expect, test } from 'vitest';
import type { ZReportSummary } from '../../../api/shift/shiftReports';
import { ensureLangLoaded, translate } from '../../../i18n/translate';
import { withPreviewNoRaster, withReceiptWidth } from '../../../printer/escpos';
import { linesFromBytes } from '../../../printer/escposPreview';
import { slipText } from '../../../printer/shareSlip';
import { renderZReport, type ZReportSlipInput } from './renderZReport';
import { zShareHeadline } from './shareClosedZ';

// Rendering is synchronous, so this language has to be there before the test that prints in it.
beforeAll(() => ensureLangLoaded('中'));

/**
 * The amounts belong together: 1,250,000 − 50,000 − 20,000 = 1,180,000 before tax, and cash
 * 798,000 + qris 500,000 = 1,298,000 in all. Whoever changes one has to change its partners.
 * `more` replaces whole fields, so a new `payment_breakdown` isn't merged with this one. Month 11
 * is December, as `Date` counts months from zero.
 */
const aSummary = (more: Partial<ZReportSummary> = {}): ZReportSummary => ({
  shift_id: '',
  cashier_name: 'Sari',
  opened_at: new Date(2026, 11, 23, 8, 5).toISOString(),
  closed_at: new Date(2026, 11, 23, 22, 10).toISOString(),
  gross_sales: 1_250_000,
  discounts: 50_000,
  refund_pretax: 20_000,
  net_sales_pretax: 1_180_000,
  taxes: 120_000,
  service_charges: 0,
  rounding: 0,
  tips: 0,
  delivery_fees: 0,
  net_sales: 1_298_000,
  payment_breakdown: { cash: 798_000, qris: 500_000 },
  custom_methods: [
    { rail_method: 'qris', name: 'QRIS Toko', gross_minor: 200_000, count: 3, refunded_minor: 0 },
  ],
  opening_float: 300_000,
  expected_cash: 1_048_000,
  counted_cash: 1_043_000,
  variance: -5_000,
  void_count: 0,
  void_amount: 0,
  refund_count: 1,
  refund_amount: 22_000,
  cash_drawer_mode: 'counted',
  is_end_of_day: false,
  ...more,
});

/**
 * Keeps only the text of each row, with the padding inside it. `more` comes last and so can
 * replace the language or the names as well.
 */
const rowsOf = (summary: Partial<ZReportSummary>, columns = 32, more: Partial<ZReportSlipInput> = {}) =>
  linesFromBytes(
    withReceiptWidth(columns, () =>
      withPreviewNoRaster(() =>
        renderZReport({
          tenantName: 'Kopi Serambi',
          outletName: 'Tebet',
          cashierName: 'Sari',
          summary: aSummary(summary),
          lang: 'ID',
          ...more,
        }),
      ),
    ),
  ).map(({ text }) => text);

test('adds up from the sales to the difference in the drawer', () => {
  // Some rows are in no field of the summary and have to be worked out. What went back beside the
  // goods is 1,298,000 − 1,180,000 − 120,000 = −2,000. Cash paid out is 1,048,000 − 300,000 −
  // 798,000 = −50,000. QRIS shows 500,000 − 200,000 = 300,000, since the outlet's own method has
  // its row below.
  expect(rowsOf({})).toEqual([
    'Kopi Serambi',
    'Tebet',
    'LAPORAN TUTUP SHIFT',
    '--------------------------------',
    'Kasir                       Sari',
    'Dibuka            23/12/26 08.05',
    'Ditutup           23/12/26 22.10',
    '--------------------------------',
    'Penjualan kotor        1.250.000',
    'Diskon                   -50.000',
    'Refund                   -20.000',
    'Penjualan bersih       1.180.000',
    'Pajak                    120.000',
    'Pajak & biaya refund      -2.000',
    'Total                  1.298.000',
    'Total refund (1)          22.000',
    '--------------------------------',
    'Tunai                    798.000',
    'QRIS                     300.000',
    '· QRIS Toko              200.000',
    '--------------------------------',
    'Modal awal               300.000',
    'Penjualan tunai          798.000',
    'Kas keluar               -50.000',
    'Seharusnya             1.048.000',
    'Dihitung               1.043.000',
    'Kurang                    -5.000',
  ]);
});

// The label leaves out the tax only where both `taxes` and `refunded_taxes` are known to be zero.
// In the last case `refunded_taxes` is missing, so the tax stays in the label.
test.each([
  [{ taxes: 0, refunded_taxes: 0 }, 'Biaya & pembulatan refund    -50'],
  [{ taxes: 0, refunded_taxes: 5_000, net_sales: -5_000 }, 'Pajak & biaya refund      -5.050'],
  [{ taxes: 5_000, refunded_taxes: 0, net_sales: 5_000 }, 'Pajak & biaya refund         -50'],
  // It was closed before anybody kept that.
  [{ taxes: 0 }, 'Pajak & biaya refund         -50'],
])('with %j, what went back beside the goods is “%s”', (taxes, told) => {
  // All goods went back, so the row is what remains of the total after tax and the rounding of 50.
  // In the second case that is −5,000 − 0 − 50 = −5,050, in the third 5,000 − 5,000 − 50 = −50.
  const shrimp = { gross_sales: 58_050, discounts: 0, refund_pretax: 58_050, net_sales_pretax: 0 };
  expect(rowsOf({ ...shrimp, rounding: 50, net_sales: 0, ...taxes })).toContain(told);
});

// The two added rows lead from one total to the other: 1,298,000 + 50,000 − 30,000 = 1,318,000,
// all of it cash. The slice also shows that debts of zero get no row.
test('leads from the sales to the money, where some was paid ahead or owed', () => {
  const rows = rowsOf({
    beside_sales: { ahead: 50_000, used: 30_000, debts: 0 },
    payment_breakdown: { cash: 1_318_000 },
    cash_not_sold: { rental_dp: 50_000 },
  });
  const ahead = rows.indexOf('Dibayar di muka           50.000');
  expect(rows.slice(ahead, ahead + 4)).toEqual([
    'Dibayar di muka           50.000',
    'Dari DP sebelumnya       -30.000',
    '--------------------------------',
    'Tunai                  1.318.000',
  ]);
});

// What `aggregator_by_method` names moves to the dynamic codes: 121,500 + 40,500 + 20,000 =
// 182,000. QRIS keeps 60,000 − 20,000 = 40,000. GoPay has nothing left and loses its row, while
// the sum stays at 300,500.
test('money that a cashier saw in a wallet stands with the codes that it came by', () => {
  const rows = rowsOf({
    payment_breakdown: { cash: 78_500, qris_dynamic: 121_500, gopay: 40_500, qris: 60_000 },
    aggregator_by_method: { gopay: 40_500, qris: 20_000 },
    custom_methods: [],
  });
  const cash = rows.indexOf('Tunai                     78.500');
  expect(rows.slice(cash, cash + 4)).toEqual([
    'Tunai                     78.500',
    'QRIS dinamis             182.000',
    'QRIS                      40.000',
    '--------------------------------',
  ]);
});

// The codes add up to 110,000 of 120,000 in taxes, so the other 10,000 stand under the plain
// label. A code with zero has no row, and the rows don't follow the order of the object.
test('lists taxes by what they are, and what isn’t known of them', () => {
  expect(rowsOf({ tax_by_code: { PAJAK_HIBURAN: 30_000, PB1: 80_000, PPN: 0 } }).slice(12, 15)).toEqual([
    'PB1                       80.000',
    'Pajak hiburan             30.000',
    'Pajak                     10.000',
  ]);
});

// The base report takes 27 rows, so the slice starts where these sections are added. A zero isn't
// treated alike everywhere: `refunded_to_saldo` gets no row, but `undone` is printed as 0.
test('follows with what members paid ahead and what was rented out', () => {
  const saldo = {
    topups_by_method: { qris_static: 200_000, cash: 100_000, gopay: 50_000 },
    bonus_given: 10_000,
    voided: 100_000,
    spent: 28_000,
    refunded_to_saldo: 0,
    cashed_out: 5_000,
  };
  const rental_summary = {
    by_category: [{ category_id: '', name: 'Biliar', amount: 300_000 }],
    pajak_hiburan: 30_000,
    kuota_used_minutes: 90,
    undone: 0,
    running_at_close: 2,
  };
  const by_waiter = [{ waiter_name: 'Sari Lestari', tx_count: 12, gross_minor: 640_000 }];
  expect(rowsOf({ saldo, rental_summary, by_waiter }).slice(27)).toEqual([
    '--------------------------------',
    'Isi saldo tunai          100.000',
    'Isi saldo GoPay           50.000',
    'Isi saldo QRIS           200.000',
    'Bonus diberikan           10.000',
    'Batal isi saldo         -100.000',
    'Dipakai belanja           28.000',
    'Tarik tunai               -5.000',
    '--------------------------------',
    'Sewa',
    'Biliar                   300.000',
    'Pajak hiburan             30.000',
    'Jam prabayar dipakai    90 menit',
    'Batal mulai                    0',
    'Masih main                     2',
    '--------------------------------',
    'Per pelayan',
    'Sari Lestari (12)        640.000',
  ]);
});

// What the shift has earned counts a package when it is used, not when it is sold: 1,180,000 −
// 1,000,000 + 100,000 = 280,000.
test('tells what became of packages, members and classes, and what of it the shift has earned', () => {
  const paket_summary = {
    sold_count: 1,
    sold_net: 1_000_000,
    refunded_net: 0,
    recognised_use: 100_000,
    recognised_breakage: 0,
  };
  const none = { count: 0, amount_minor: 0 };
  const member_summary = {
    new: none,
    renewal: { count: 2, amount_minor: 600_000 },
    day_pass: none,
    checkins: 30,
    visitors: 28,
    spp: { months: 2, amount_minor: 800_000, late_fee_minor: 50_000 },
  };
  const kelas_summary = {
    sessions: 2,
    attended: 14,
    no_show: 0,
    paket_uses: 3,
    drop_in: { count: 3, amount_minor: 225_000 },
    correction: { attended: 1, no_show: -1, paket_uses: 0 },
  };
  // Counts of zero, such as new members or `no_show`, are left out. Corrections carry their sign,
  // plus included.
  expect(rowsOf({ paket_summary, member_summary, kelas_summary }).slice(27)).toEqual([
    '--------------------------------',
    'Paket sesi',
    'Terjual (1)            1.000.000',
    'Sesi terpakai            100.000',
    'Pendapatan shift         280.000',
    'Member',
    'Perpanjangan (2)         600.000',
    'Iuran 2 bulan            800.000',
    'Denda telat               50.000',
    'Check-in                      30',
    'Orang yang datang             28',
    'Kelas',
    'Sesi kelas                     2',
    'Hadir                         14',
    'Sekali datang (3)        225.000',
    'Pakai paket                    3',
    'Koreksi hadir                 +1',
    'Koreksi absen                 -1',
  ]);
});

/**
 * A `counted_minor` of null means that nobody has compared the method, which is not the same as a
 * count of zero.
 */
const noncash_reconciliation = [
  { method: 'qris', recorded_minor: 500_000, counted_minor: 450_000, auto: false },
  { method: 'gopay', recorded_minor: 40_000, counted_minor: null, auto: false },
];

// The total covers only what was compared, so the 40,000 of GoPay are missing from it and the row
// below says that one was left out.
test('compares other money in columns where the paper is wide', () => {
  expect(rowsOf({ noncash_reconciliation }, 48).slice(-8)).toEqual([
    'Cara bayar      Tercatat       Dicek     Selisih',
    'QRIS             500.000     450.000     -50.000',
    'GoPay             40.000           - Belum dicek',
    '------------------------------------------------',
    'Total non-tunai',
    '                 500.000     450.000     -50.000',
    '  tanpa 1 yang belum dicek',
    '1 cara bayar non-tunai berbeda.',
  ]);
});

// With GoPay still at null the wording is limited to what was compared. It speaks of everything
// only once that entry is gone. The first message has 33 characters and so wraps on 32 columns.
test('only what somebody has compared is said to match', () => {
  const [qris, gopay] = noncash_reconciliation;
  const all = [{ ...qris!, counted_minor: 500_000 }, gopay!];
  expect(rowsOf({ noncash_reconciliation: all }).slice(-2)).toEqual(['Non-tunai yang dicek cocok', 'semua.']);
  expect(rowsOf({ noncash_reconciliation: all.slice(0, 1) }).at(-1)).toBe('Semua non-tunai cocok.');
});

// The base summary still holds a count and a variance of −5,000 in both cases, so the last check
// proves that the flags keep the difference off the slip.
test.each([
  ['an outlet without cash', { cash_count_skipped: true, expected_cash: 0 }, 'Tanpa tunai · laci kosong'],
  ['cash that nobody counted', { cash_count_skipped_with_cash: true }, '! Seharusnya ada 1.048.000,'],
])('says so for %s', (_, summary, row) => {
  const rows = rowsOf(summary);
  expect(rows).toContain(row);
  expect(rows.join(' ')).not.toMatch(/Kurang|selisih/);
});

// Fixes the order below the two names: the title, then the copy mark, then the estimate.
test('marks what isn’t final, and copies', () => {
  const rows = rowsOf({ is_end_of_day: true }, 32, { provisional: true, reprint: true, lang: '中' });
  expect(rows.slice(2, 5)).toEqual(['末班报表', '副本', '估算，尚未发送']);
});

// The fence keeps the spaces that the layout depends on. A centred “Tebet” on 32 columns gets (32
// − 5) / 2 = 13 spaces, rounded down. The headline says in words that cash is short and drops the
// minus.
test('a shared report keeps its shape in a chat', () => {
  const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
  const about = { outlet: 'Tebet', date: '23 Des 2026', total: 1_298_000, variance: -5_000 };
  const lines = [
    { text: 'Tebet', align: 'center' as const },
    { text: '  QRIS', align: 'left' as const },
  ];
  expect(slipText(lines, zShareHeadline(t, about))).toBe(
    `*Tebet, 23 Des 2026: Rp 1.298.000 · kas kurang Rp 5.000*\n\`\`\`\n${' '.repeat(13)}Tebet\n  QRIS\n\`\`\``,
  );
});
