/*
 * Tests what stands on nota and bag label, mostly by rendering a drop-off to printer bytes and
 * reading these back as text. Other cases look at the slip before it is rendered, or hold its
 * wording against that of the board and the receipt.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { decodeEscpos } from '../../printer/escposPreview';
import { aDropOff } from '../board/goods.fixture';
import { lineSummary, type Words } from '../board/goodsWords';
import { goodsLines } from '../handover/paidGoods';
import { paperLines } from '../handover/paperLines';
import { bagContent, renderBagLabel, renderNota } from './renderNota';
import { titipanSlip } from './titipanSlip';

/**
 * An offset of 420 minutes puts the printed times seven hours ahead of UTC.
 */
const outlet = { name: 'Tebet', utc_offset_min: 420, phone: '021 555' } as Outlet;
/**
 * The first argument changes the drop-off, the second the settings of the outlet.
 */
const slip = (more: Parameters<typeof aDropOff>[0] = {}, settings = {}) =>
  titipanSlip(aDropOff(more), { outlet, settings, lang: 'ID' });
/**
 * Two or more blanks become ' | ', so a label and its value can be compared without counting
 * columns. Lines left empty fall out.
 */
const read = (bytes: Uint8Array) =>
  decodeEscpos(bytes)
    .map(({ text }) => text.trim().replace(/ {2,}/g, ' | '))
    .filter(Boolean);

test('the nota says first what people look for: the number, and when to come back', () => {
  // The dashed separators are filtered out; the order of all other lines is part of the test.
  expect(read(renderNota(slip({ notes: 'Tanpa pemutih' }))).filter((line) => !/^-+$/.test(line))).toEqual([
    ...['Tebet', '021 555', 'LDY-A-0142', 'SIAP | Sab 10 Jan, 17.00', 'Terima | Kam 8 Jan, 10.20'],
    ...['Bu Rina | 0812 0000 142', '3 kantong'],
    ...['Cuci Setrika | 37.800', '2,0 + 2,2 = 4,2 kg x 9.000', 'Bed Cover | 35.000', '1 x 35.000'],
    ...['Total | 72.800', 'Dibayar | 50.000', 'SISA BAYAR | 22.800', 'Catatan', 'Tanpa pemutih'],
    ...['Tunjukkan nota ini saat', 'mengambil', '[CUT]'],
  ]);
});

test.each([
  ['laundry_satuan', 1, '1 kantong'],
  ['reparasi_sepatu', 3, '3 barang'],
  // Nobody has counted them: there may be two pairs.
  ['reparasi_sepatu', 1, null],
])('a %s with a count of %i prints %s', (business_type, bags, count) => {
  const nota = titipanSlip(aDropOff({ bags }), {
    outlet: { ...outlet, business_type },
    settings: {},
    lang: 'ID',
  });
  // No matching line at all counts as null, which is what a single pair of shoes expects.
  expect(read(renderNota(nota)).find((line) => /kantong|barang/.test(line)) ?? null).toBe(count);
  // One label all the same.
  expect(nota.bags).toBe(bags);
});

test('a long name goes on below itself: its size stands at the end', () => {
  const [wash] = aDropOff().lines;
  const lines = [{ ...wash!, name: 'Cuci Setrika Selimut Tebal Ekspres (Besar)' }];
  // The name wraps beside the phone, so its second part stands alone on the next line. The goods'
  // name wraps too and keeps '(Besar)'.
  expect(read(renderNota(slip({ lines, customer_name: 'Ibu Raden Ajeng Kartini Sosroningrat' })))).toEqual(
    expect.arrayContaining(['Ibu Raden Ajeng | 0812 0000 142', 'Sosroningrat', 'Tebal Ekspres (Besar)']),
  );
});

test.each([
  [{ paid_minor: 72_800 }, 'LUNAS'],
  [{ paid_minor: 85_000 }, 'LEBIH BAYAR | 12.200'],
])('with %j paid it ends in "%s"', (paid, line) => {
  // The total is 72.800. Paying just that leaves zero; paying 85.000 leaves -12.200, printed
  // without its sign under another label.
  expect(read(renderNota(slip(paid)))).toContain(line);
});

test('what was taken in piece by piece is read together, and work that differs is not', () => {
  const [, cover] = aDropOff().lines;
  const piece = (id: string, more = {}) => ({ ...cover!, unit_price_minor: 35_000, id, ...more });
  // Six pieces, of which 'b' alone has a note. The other five make 5 x 35.000 = 175.000 and stand
  // where the first of them stood.
  const lines = [piece('a'), piece('b', { note: 'Noda' }), ...Array.from('cdef', (id) => piece(id))];
  expect(slip({ lines }).lines.map(({ sub, note, amount }) => [sub, note, amount])).toEqual([
    ['5 x 35.000', '', 175_000],
    ['1 x 35.000', 'Noda', 35_000],
  ]);
});

test('which phones are kept for somebody stands on nota, board and receipt', () => {
  const [, phone] = aDropOff().lines;
  // Two lines that differ only in id and serial number: they are joined into a quantity of 2, and
  // both numbers must survive that.
  const lines = ['IMEI001', 'IMEI002'].map((serial) => ({ ...phone!, id: serial, serial_nos: [serial] }));
  const numbers = 'SN IMEI001, SN IMEI002';
  expect(read(renderNota(slip({ lines })))).toContain(numbers);
  expect(paperLines({ lines }, { locale: 'id-ID' } as Words)).toMatchObject([
    { quantity: '2', sub: numbers },
  ]);
  expect(goodsLines(lines, 'id-ID')).toMatchObject([{ quantity: '2', note: numbers }]);
});

test('one and a half kilos are read as such on board, bill and paper, and not as fifteen hundred', () => {
  const [, food] = aDropOff().lines;
  // The price is that of the whole line: 45.000 for 1.5 makes 30.000 for one.
  const lines = [{ ...food!, name: 'Pakan', quantity: '1.5', price_minor: 45_000 }];
  expect(slip({ lines }).lines[0]!.sub).toBe('1,5 x 30.000');
  expect(lineSummary({ lines }, 'id-ID')).toBe('Pakan ×1,5');
  expect(paperLines({ lines }, { locale: 'id-ID' } as Words)).toMatchObject([{ quantity: '1,5' }]);
});

test('everything between the lines and the total has a name', () => {
  const { bill } = aDropOff();
  // The discount total holds the compensation: 22.800 less 20.000 leaves 2.800 as the discount
  // proper. From lines of 72.800 the four sums lead to 60.000: -20.000, -2.800, +10.100 and -100.
  const sums = slip({
    grand_total_minor: 60_000,
    bill: { ...bill, discount_total: 22_800, compensation_total: 20_000, rounding_adjustment: -100 },
    issues: [{ kind: 'luntur', note: '', compensation_minor: 20_000, created_at: '' }],
  }).sums;
  expect(sums).toEqual([
    { label: 'Kompensasi (luntur)', amount: -20_000 },
    { label: 'Diskon', amount: -2_800 },
    { label: 'Pajak', amount: 10_100 },
    { label: 'Pembulatan', amount: -100 },
  ]);
});

test('a discount reads as it was given, also where prices hold their tax', () => {
  const { bill, lines } = aDropOff();
  const [wash] = lines;
  // The line costs 50.000 with its tax, and 45.045 without.
  const left = {
    lines: [{ ...wash!, price_minor: 50_000, line_subtotal: 45_045 }],
    grand_total_minor: 45_000,
  };
  const taken = { ...bill, subtotal: 45_045, discount_total: 4_504, tax_total: 4_459 };
  // The bill has 4.504 as discount before tax, but the customer saw 50.000 become 45.000, so 5.000
  // is printed and no line for tax.
  expect(slip({ ...left, bill: taken }).sums).toEqual([{ label: 'Diskon', amount: -5_000 }]);
  const madeGood = slip({
    ...left,
    grand_total_minor: 40_000,
    bill: { ...taken, discount_total: 9_009, compensation_total: 10_000 },
    issues: [{ kind: 'luntur', note: '', compensation_minor: 10_000, created_at: '' }],
  });
  // The whole difference of 10.000 is compensation, so no discount line remains.
  expect(madeGood.sums).toEqual([{ label: 'Kompensasi (luntur)', amount: -10_000 }]);
});

test('each bag says what is in it', () => {
  const three = slip();
  // Two weights and three bags: the weighed bags come first, and the third holds what was counted.
  expect([1, 2, 3].map((bag) => bagContent(three, bag).map(({ name, grams }) => [name, grams]))).toEqual([
    [['Cuci Setrika', 2_000]],
    [['Cuci Setrika', 2_200]],
    [['Bed Cover', undefined]],
  ]);
  const [wash, cover] = aDropOff().lines;
  // Without weights nobody knows which bag holds what, so the label names both lines.
  const guessed = slip({ lines: [{ ...wash!, bag_grams: undefined }, cover!] });
  expect(bagContent(guessed, 1).map(({ name }) => name)).toEqual(['Cuci Setrika', 'Bed Cover']);
  expect(read(renderBagLabel(three, 3))).toEqual([
    ...['TEBET | 3/3', 'LDY-A-0142', 'Bu Rina', 'Bed Cover', 'Siap Sab 10 Jan, 17.00', '[CUT]'],
  ]);
});
