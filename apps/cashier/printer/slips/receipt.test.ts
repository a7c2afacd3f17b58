/*
 * Prints made-up receipts through renderReceipt and checks the rows that a guest would read.
 * aReceipt supplies one complete sale that the tests bend through overrides, print sets the width
 * of the paper for the length of the call, and rowsOf turns the bytes back into rows of text.
 * Where Chinese is printed, withPreviewNoRaster surrounds the call so that the rows can be read as
 * text.
 */
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { beforeAll, describe, expect, test, vi } from 'vitest';
import { getCachedReceiptConfig, type ReceiptConfig } from '../../api/payment/receiptConfig';
import { ensureLangLoaded } from '../../i18n/translate';
import { hiburanOnPaper } from '../../payment/hiburanOnPaper';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { visualWidth } from '../columns';
import { withPreviewNoRaster, withReceiptWidth } from '../escpos';
import { decodeEscpos, linesFromBytes } from '../escposPreview';
import { type ReceiptPrintOptions, renderReceipt } from './renderReceipt';

// The texts of a language must be in memory before a slip is made in it. Indonesian is printed
// below without being loaded here.
beforeAll(async () => {
  await Promise.all([ensureLangLoaded('EN'), ensureLangLoaded('中')]);
});

const latte: ApiReceiptLine = {
  name: 'Latte',
  name_localized: { 'id-ID': 'Latte', 'zh-CN': '拿铁咖啡' },
  variant_name_localized: { 'id-ID': 'Besar', 'zh-CN': '大杯' },
  quantity: '2',
  unit_price: 33_000,
  line_total: 66_000,
  modifiers: ['Extra shot'],
};
const croissant: ApiReceiptLine = {
  name: 'Croissant',
  quantity: '1',
  unit_price: 22_000,
  line_total: 22_000,
};

/**
 * The figures fit together: 88,000 + 4,400 + 8,800 = 101,200, and 150,000 - 101,200 = 48,800.
 * Overrides are laid on top and nothing is added up again, so a test that changes the lines keeps
 * these sums unless it brings its own.
 */
const aReceipt = (more: Partial<ReceiptSnapshot> = {}): ReceiptSnapshot => ({
  tenantName: 'Kopi Serambi',
  receiptNumber: '0042',
  cashierName: 'Sari',
  closedAt: new Date(2026, 11, 23, 14, 5),
  tableCode: '4',
  lines: [latte, croissant],
  subtotal: 88_000,
  discount: 0,
  serviceCharge: 4_400,
  taxLines: [{ label: 'PB1', amount: 8_800 }],
  total: 101_200,
  paymentMethod: 'cash',
  tendered: 150_000,
  change: 48_800,
  ...more,
});

const print = (receipt: ReceiptSnapshot, columns = 32, options: Partial<ReceiptPrintOptions> = {}) =>
  withReceiptWidth(columns, () =>
    renderReceipt(receipt, { lang: 'ID', brand: getCachedReceiptConfig(), ...options }),
  );

/**
 * An empty text becomes an empty list, which flatMap drops. Blank rows therefore don't count in
 * the positions at which the tests slice.
 */
const rowsOf = (slip: Uint8Array) => linesFromBytes(slip).flatMap(({ text }) => text || []);

test('a receipt says what was sold, what it cost and what went back', () => {
  const slip = print(aReceipt());
  // A quantity of 2 brings a row with the price of one piece; a quantity of 1 doesn't.
  expect(rowsOf(slip)).toEqual([
    'Kopi Serambi',
    '--------------------------------',
    'No. 0042          23/12/26 14.05',
    'Meja 4                Kasir Sari',
    '--------------------------------',
    '2 Latte Besar             66.000',
    '  @ 33.000',
    '  + Extra shot',
    '1 Croissant               22.000',
    '--------------------------------',
    'Subtotal                  88.000',
    'Biaya layanan              4.400',
    'PB1                        8.800',
    // Twice as wide.
    'Total    101.200',
    '--------------------------------',
    'Tunai                    150.000',
    'Kembalian                 48.800',
    'Terima kasih',
  ]);
  expect(decodeEscpos(slip).flatMap(({ text, marker }) => (marker ? text : []))).toEqual(['[CUT]']);
});

describe.each([32, 42, 48])('on paper of %i columns', (columns) => {
  test.each(['ID', 'EN', '中'] as const)('no row in %s runs off the edge', (lang) => {
    // The first note is 80 characters of two columns each, 160 in all, so it has to wrap even on
    // the widest paper here.
    const receipt = aReceipt({
      tenantName: 'Kedai Kopi Serambi Nusantara Jaya',
      outletAddress: 'Jalan Raya Pasar Minggu No. 17, Jakarta Selatan',
      orderCustomerName: 'Bapak Raden Mas Soerjopranoto Koesoemodiningrat',
      lines: [
        { ...latte, quantity: '1250', line_total: 41_250_000, note: '少冰'.repeat(40) },
        { name: '宫保鸡丁配米饭和青菜以及特制辣椒酱', quantity: '1', line_total: 65_000 },
      ],
      total: 1_234_567_890,
    });
    const rows = rowsOf(withPreviewNoRaster(() => print(receipt, columns, { lang })));
    // Compared with an empty list rather than counted, so a failure shows the rows that are too
    // wide.
    expect(rows.filter((row) => visualWidth(row) > columns)).toEqual([]);
    // The character occurs 40 times in the note, so wrapping has neither lost nor repeated a piece
    // of it.
    expect(rows.join('').match(/少/g)).toHaveLength(40);
    // The amount must stay whole at the end of its row.
    expect(rows.some((row) => row.endsWith(' 41.250.000'))).toBe(true);
  });
});

test('a guest reads goods and their sizes in the language of the paper', () => {
  // A Chinese character takes two columns: 15 for quantity and names, 11 spaces and 6 for the
  // amount fill the 32.
  expect(rowsOf(withPreviewNoRaster(() => print(aReceipt(), 32, { lang: '中' })))).toContain(
    '2 拿铁咖啡 大杯           66.000',
  );
});

test('several tenders are listed, and the change once', () => {
  // 50,000 + 51,200 pay the 101,200. The cash row shows the 100,000 handed over instead of its
  // share, and 48,800 goes back.
  const payments = [
    { method: 'qris_static', amount: 50_000 },
    { method: 'cash', amount: 51_200, tendered: 100_000, change: 48_800 },
  ];
  const rows = rowsOf(print(aReceipt({ payments }), 32, { lang: 'EN' }));
  // The last row is the thanks, so the three before it are the tenders and the change.
  expect(rows.slice(-4, -1).map((row) => row.split(/ {2,}/))).toEqual([
    [expect.stringContaining('QRIS'), '50.000'],
    ['Cash', '100.000'],
    ['Change', '48.800'],
  ]);
});

// The total is 101,200. With 50,000 ahead, 51,200 is still open: it is owed by the debtor, or paid
// from 60,000 with 8,800 back. With 120,000 ahead nothing is open, 18,800 goes back, and the cash
// tender of 0 gets no row.
test.each([
  [50_000, [{ method: 'tab', amount: 51_200 }], ['Sudah dibayar 50.000', 'Utang, Bu Rina 51.200']],
  [
    50_000,
    [{ method: 'cash', amount: 51_200, tendered_amount: 60_000 }],
    ['Sudah dibayar 50.000', 'Tunai 60.000', 'Kembalian 8.800'],
  ],
  [
    120_000,
    [{ method: 'cash', amount: 0, tendered_amount: 0 }],
    ['Sudah dibayar 120.000', 'Kembalian 18.800'],
  ],
])('%i paid ahead stand before the rest', (ahead, tenders, rows) => {
  // The 150,000 of aReceipt is cleared, or it would stand wherever receiptTenders sets no amount
  // of its own.
  const slip = print(
    aReceipt({ debtorName: 'Bu Rina', tendered: undefined, ...receiptTenders(tenders, ahead) }),
  );
  const found = rowsOf(slip).map((row) => row.replace(/ {2,}/, ' '));
  // Takes what stands between the last rule and the thanks.
  expect(found.slice(found.lastIndexOf('-'.repeat(32)) + 1, -1)).toEqual(rows);
});

test('equal lines print as one, packages and notes stay apart, and a reprint says the same', () => {
  const part = { ...croissant, line_total: 0, is_bundle_child: true };
  // The first and third line are equal and merge into 2 for 44,000. The one with a note stays
  // apart, and so does the fifth, because the part after it belongs to that package alone.
  const lines = [croissant, latte, croissant, { ...croissant, note: 'hangat' }, croissant, part];
  const receipt = aReceipt({ lines });
  const first = print(receipt);
  expect(rowsOf(first).filter((row) => row.includes('Croissant'))).toEqual([
    '2 Croissant               44.000',
    '1 Croissant               22.000',
    '1 Croissant               22.000',
    '  1 Croissant',
  ]);
  // The same snapshot goes in again: had merging changed its lines in place, the second slip would
  // differ.
  expect(print(receipt)).toEqual(first);
});

test('the numbers of the pieces that were sold stand below their row', () => {
  // Different serial numbers don't keep equal goods apart; the numbers are gathered below the
  // shared row.
  const [one, other] = ['PB-7Q41', 'PB-7Q58'].map((serial) => ({ ...croissant, serial_nos: [serial] }));
  const rows = rowsOf(print(aReceipt({ lines: [one!, other!] })));
  // Five rows come first: the name, a rule, the number, the table and another rule.
  expect(rows.slice(5, 9)).toEqual([
    '2 Croissant               44.000',
    '  @ 22.000',
    '  SN PB-7Q41',
    '  SN PB-7Q58',
  ]);
});

test('goods that were left here stand there with all by which they are found', () => {
  // With plate as ref_field, the reference is called Plat and the article Kendaraan.
  const goods = { nota_number: 'LDY-A-0142', ref_field: 'plate', ref_label: 'B 1234 XY' } as const;
  const brand = { ...getCachedReceiptConfig(), npwp: '01.234.567.8-901.000' };
  const receipt = aReceipt({
    goods: { ...goods, item_desc: 'Vario hitam', picked_up_by: 'Rudi (adik)' },
    notes: ['Masih menunggu: C-0003 Power Bank'],
  });
  const rows = rowsOf(print(receipt, 32, { brand }));
  expect(rows[1]).toBe('NPWP 01.234.567.8-901.000');
  expect(rows.slice(5, 9)).toEqual([
    'Nota LDY-A-0142',
    'Plat B 1234 XY',
    'Kendaraan: Vario hitam',
    'Diambil oleh Rudi (adik)',
  ]);
  // The note is 33 characters long, one more than the paper holds, so its last word moves down.
  expect(rows.slice(-3, -1)).toEqual(['Masih menunggu: C-0003 Power', 'Bank']);
});

test('a business has its receipt its own way', () => {
  const brand: ReceiptConfig = {
    ...getCachedReceiptConfig(),
    titleLine: 'Kopi dari kebun sendiri',
    footerThankYou: 'Sampai besok',
    footerExtraLines: ['IG @serambi'],
    showTaxBreakdown: false,
    showCashierName: false,
    showTableNumber: false,
    secondaryNameLangs: ['en-US'],
    logoBitmap58: btoa(String.fromCharCode(29, 118, 48, 0, 1, 0, 1, 0, 255)),
  };
  // The main name follows the paper's language, and the English one, asked for by
  // secondaryNameLangs, gets an indented row below it.
  const lines = [{ ...croissant, name: 'Roti', name_localized: { 'id-ID': 'Roti', 'en-US': 'Croissant' } }];
  const slip = print(aReceipt({ lines }), 32, { brand });
  const rows = rowsOf(slip);
  expect(rows.slice(0, 6)).toEqual([
    'Kopi Serambi',
    'Kopi dari kebun sendiri',
    '--------------------------------',
    'No. 0042          23/12/26 14.05',
    '--------------------------------',
    '1 Roti                    22.000',
  ]);
  expect(rows).toContain('  Croissant');
  // What comes on top of the prices belongs to what leads to the total.
  const tax = rows.indexOf('Pajak                      8.800');
  expect(tax).toBeGreaterThan(0);
  expect(rows.findIndex((row) => row.startsWith('Total'))).toBeGreaterThan(tax);
  // Without the breakdown the tax keeps its amount but stands under the general word instead of
  // its own label.
  expect(rows.join()).not.toContain('PB1');
  expect(rows.slice(-2)).toEqual(['Sampai besok', 'IG @serambi']);
  // The logo comes before the name of the business, which is the first row of text.
  expect(decodeEscpos(slip)[0]).toMatchObject({ text: '[IMG]', align: 'center' });
});

test.each([
  ['of a certified business', true, 'MUI', true, '[ HALAL MUI ]'],
  ['by a body without a name here', true, 'LPH', true, '[ HALAL ]'],
  ['with pork in the order', true, 'MUI', false, undefined],
  ['without a certificate', true, null, true, undefined],
  ['switched off', false, 'MUI', true, undefined],
  ['on the last day of the certificate', true, 'MUI', true, '[ HALAL MUI ]', '2027-01-15'],
  ['after its last day', true, 'MUI', true, undefined, '2027-01-14'],
])('the halal badge %s', (_, showHalalBadge, halalCertBody, halalSafe, badge, halalCertUntil = '') => {
  // Only Date is faked, so timers keep running. At 09:00 UTC it is 15 January throughout
  // Indonesia, so the last day of the certificate doesn't hinge on a time zone.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-15T09:00:00Z') });
  const brand = { ...getCachedReceiptConfig(), showHalalBadge, halalCertBody, halalCertUntil };
  const rows = rowsOf(print(aReceipt({ halalSafe }), 32, { brand }));
  // Without a badge find gives undefined, which is what those cases expect.
  expect(rows.find((row) => row.includes('HALAL'))).toBe(badge);
});

// An outlet whose name differs from the business only in case and spaces isn't named again, and a
// blank name adds no row.
test.each([
  ['Kopi Serambi', ' kopi  serambi ', false],
  ['Kopi Serambi', 'Cabang Kemang', true],
  ['Kopi Serambi', ' ', false],
])('below %j the outlet %j is named: %j', (tenantName, outletName, isNamed) => {
  const rows = rowsOf(print(aReceipt({ tenantName, outletName })));
  // When no outlet is named, the second row is the rule, which equals none of these names.
  expect(rows[1] === outletName.trim()).toBe(isNamed);
});

test('the entertainment tax stands there with the number that the region gave the outlet', () => {
  const taxLines = [{ label: 'PAJAK_HIBURAN', amount: 6_500 }];
  const about = { label: 'PBJT Hiburan', npwpd: 'P.2.01' };
  // Rows are joined by line breaks here, so the patterns can demand that the number fills a row of
  // its own.
  const rows = rowsOf(print(aReceipt(hiburanOnPaper(taxLines, about)))).join('\n');
  expect(rows).toMatch(/PBJT Hiburan +6.500\n/);
  expect(rows).toMatch(/\nNPWPD P.2.01\n/);
  expect(rowsOf(print(aReceipt({ taxLines }))).join('\n')).toMatch(/Pajak hiburan +6.500\n/);
  // A tax line of another kind doesn't bring the number along.
  expect(hiburanOnPaper([{ label: 'PB1', amount: 1 }], about)).not.toHaveProperty('npwpd');
});

test.each([
  ['ID', '  10 jam, sampai 24 Maret 2027'],
  ['EN', '  10 hours, until March 24, 2027'],
] as const)('hours that were bought ahead say in %s how long they last', (lang, row) => {
  // 600 minutes are 10 hours, and the last day is written out in the language of the paper.
  const prepaid = { minutes: 600, last_day: '2027-03-24' };
  const hours = { name: '10 jam biliar', quantity: '1', line_total: 300_000, prepaid };
  expect(rowsOf(print(aReceipt({ lines: [hours] }), 32, { lang }))).toContain(row);
});
