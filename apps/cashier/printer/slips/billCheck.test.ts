/*
 * Checks the printed bill check by rendering it to bytes and reading those back as text rows. The
 * cases start from one sample bill and change just what they are about. They cover the full
 * layout, extra rows below a line, merged amounts, the service label, paper widths and playing
 * time.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import { ensureLangLoaded } from '../../i18n/translate';
import { visualWidth } from '../columns';
import { withPreviewNoRaster, withReceiptWidth } from '../escpos';
import { linesFromBytes } from '../escposPreview';
import type { BillCheckInput, BillCheckLine } from './billCheckInput';
import { renderBillCheck } from './renderBillCheck';

// Rendering doesn't wait for anything, so the texts of these languages have to be there before the
// first case.
beforeAll(async () => {
  await Promise.all([ensureLangLoaded('EN'), ensureLangLoaded('中')]);
});

const latte: BillCheckLine = { name: 'Latte', quantity: '2', unit_price: 33_000, line_total: 66_000 };

/**
 * The sums agree: 66000 less 6000 is 60000, 5% service adds 3000, 10% tax on 63000 adds 6300, and
 * rounding takes 300, which makes 69000. A case that changes one amount doesn't get the others
 * recalculated.
 */
const aBill = (more: Partial<BillCheckInput> = {}): BillCheckInput => ({
  outletName: 'Kopi Serambi',
  printedAt: new Date(2025, 2, 5, 19, 7),
  cashierName: 'Sari',
  orderNumber: '0042',
  tableCode: '4',
  lines: [latte],
  subtotal: 66_000,
  discount: 6_000,
  taxLines: [{ label: 'PB1 10%', amount: 6_300 }],
  serviceCharge: 3_000,
  serviceChargeRatePct: '5.00',
  roundingAdjustment: -300,
  total: 69_000,
  lang: 'ID',
  brand: getCachedReceiptConfig(),
  ...more,
});

/**
 * Empty rows are dropped, since an empty array vanishes in flatMap; blank spacing is therefore not
 * tested.
 */
const rowsOf = (bill: BillCheckInput, columns = 32): string[] =>
  withPreviewNoRaster(() =>
    withReceiptWidth(columns, () => linesFromBytes(renderBillCheck(bill)).flatMap(({ text }) => text || [])),
  );

test('guests read what they ordered, what is still to pay, and that it is no receipt', () => {
  const bill = aBill({
    customerName: 'Budi',
    customerPhone: '+6281234567890',
    paidToDateMinor: 20_000,
    paymentMethodsAccepted: ['Tunai', 'QRIS'],
  });
  // The balance is 69000 less the 20000 paid, so 49000. Of the phone number, just the country code
  // and the last four digits may be readable.
  expect(rowsOf(bill)).toEqual([
    'Kopi Serambi',
    'BON SEMENTARA',
    'BUKAN BUKTI PEMBAYARAN',
    '--------------------------------',
    'Meja                           4',
    'Tab                         0042',
    'Waktu           05/03/2025 19:07',
    'Kasir                       Sari',
    'Pelanggan                   Budi',
    '                   +62 ••••-7890',
    '--------------------------------',
    '2 Latte                   66.000',
    '  @ 33.000',
    '--------------------------------',
    'Subtotal                  66.000',
    'Diskon                    -6.000',
    'Biaya layanan 5%           3.000',
    'PB1 10%                    6.300',
    'Pembulatan                  -300',
    'TOTAL                     69.000',
    'DP dibayar               -20.000',
    'SISA TAGIHAN              49.000',
    '--------------------------------',
    'Mohon periksa pesanan sebelum',
    'bayar',
    'Kami menerima: Tunai, QRIS',
  ]);
});

test.each<[string, Partial<BillCheckLine>, string[]]>([
  [
    'its discount',
    { line_total: 66_000, line_discount_minor: 6_000 },
    ['2 Latte 60.000', '@ 33.000', 'Diskon -6.000'],
  ],
  [
    'an allergy',
    { allergy: true, note: 'tanpa kacang' },
    ['2 Latte 66.000', '@ 33.000', 'ALERGI: tanpa kacang'],
  ],
  [
    'what was added to it',
    { quantity: '1', line_total: 38_000, addOn: { label: 'Tambahan', amount: 5_000 } },
    ['1 Latte 38.000', '+ Tambahan 5.000'],
  ],
])('a line says %s', (_, more, printed) => {
  // Padding is squeezed to single spaces, so these cases test words and order, not columns.
  const rows = rowsOf(aBill({ lines: [{ ...latte, ...more }] })).map((row) => row.trim().replace(/ +/g, ' '));
  const at = rows.findIndex((row) => row.includes('Latte'));
  // The rows must follow the name directly; whatever comes after them is ignored. The last case
  // thus also shows that a quantity of 1 prints no unit price.
  expect(rows.slice(at, at + printed.length)).toEqual(printed);
});

test('amounts of one name are one row', () => {
  // The two discounts stand on either side of the latte, so merging can't depend on them being
  // neighbours: twice -5000 gives one row of -10000.
  const off = { name: 'Diskon sewa', quantity: '1', line_total: -5_000, amountOnly: true };
  const rows = rowsOf(aBill({ lines: [off, latte, off] }));
  expect(rows.filter((row) => row.startsWith('Diskon sewa'))).toEqual(['Diskon sewa              -10.000']);
});

// Needless zeros go, as in 7.50 to 7.5; a rate that is zero, missing or no number leaves the bare
// label.
test.each([
  ['5', 'Biaya layanan 5%'],
  ['7.50', 'Biaya layanan 7.5%'],
  ['0', 'Biaya layanan'],
  ['lima', 'Biaya layanan'],
  [undefined, 'Biaya layanan'],
])('a service charge of %j percent is called %j', (serviceChargeRatePct, label) => {
  const row = rowsOf(aBill({ serviceChargeRatePct })).find((each) => each.startsWith('Biaya'));
  // Two or more spaces part the label from its amount.
  expect(row?.split(/ {2,}/)[0]).toBe(label);
});

describe.each([32, 48])('on paper of %i columns', (columns) => {
  test.each(['ID', 'EN', '中'] as const)('no row in %s runs off the edge', (lang) => {
    // Wide characters take two columns, so the note of 80 characters needs 160 and has to wrap.
    // The large total leaves little room for its label.
    const bill = aBill({
      lang,
      orderCustomerName: 'Bapak Raden Mas Soerjopranoto Koesoemodiningrat',
      lines: [{ ...latte, name: '宫保鸡丁配米饭和青菜以及特制辣椒酱', note: '少冰'.repeat(40) }],
      total: 1_234_567_890,
      paidToDateMinor: 1_000_000_000,
    });
    // Compared with an empty list, so that a failure shows the rows that are too wide.
    expect(rowsOf(bill, columns).filter((row) => visualWidth(row) > columns)).toEqual([]);
  });
});

test('guests who played read from when to when, and what was past their package', () => {
  // A time without a zone is read as local; the division turns milliseconds into seconds.
  const at = (time: string) => Date.parse(`2025-03-05T${time}:00`) / 1000;
  const time = { name: 'Sewa M1', quantity: '1', line_total: 30_000 };
  // From 19:00 to 20:10 is 70 minutes, yet 75 is given and expected: the row prints the stated
  // minutes, not the difference.
  const lines = [
    { ...time, played: { from: at('19:00'), to: at('20:10'), minutes: 75 } },
    { ...time, played: { from: at('19:00'), minutes: 120 } },
    { ...time, played: { from: at('19:00'), minutes: 15, afterPackage: true } },
  ];
  const rows = rowsOf(aBill({ lines }));
  expect(rows.filter((row) => row.includes('menit'))).toEqual([
    '  19.00 - 20.10, 75 menit',
    '  mulai 19.00, 120 menit',
    '  lewat paket 15 menit',
  ]);
});
