/*
 * Checks the functions that put recent orders and their lines into states, captions and
 * quantities, without a screen. The cases start from fixture orders and lines and override the
 * fields that decide the outcome, so a figure that a case doesn't set itself, such as a line total
 * of 28,000, comes from the fixture. Expected texts are Indonesian unless a case asks for EN.
 */
import { expect, test } from 'vitest';
import type { RecentOrder, RecentOrderLine } from '../../api/transactions/recentOrders';
import { translate } from '../../i18n/translate';
import { aRecentLine, aRecentOrder, aRecentPayment } from '../recentOrder.fixture';
import { groupOrderLines } from './groupOrderLines';
import { fmtQty, tabQtyText, txQtyText } from './quantityText';
import { txItemsSummary, txNotaLabel, txRowTypeLabel } from './txCaption';
import { filterByTxKind, showsTxKind } from './txKind';
import {
  displayLineName,
  lineQtyLabel,
  lineQtyTimesUnit,
  lineSerialsText,
  packageTimeText,
  txLineAmount,
} from './txLine';
import { matchesRecentOrderQuery } from './txSearch';
import { refundStateOf, txRowTag, txStateOf } from './txState';
import { listEveryTender } from './txTenders';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
/**
 * The payments of an order that was paid in one go; nothing has gone back unless the second amount
 * says so.
 */
const paid = (amount: number, refunded = 0) => [aRecentPayment({ amount, refunded })];

// fully_refunded outweighs the sums: with 28,000 of 28,000 returned, false still gives
// refundPartial. An open order whose money went back is a refund, but with a dropoff it is open
// again.
test.each<[string, Partial<RecentOrder>]>([
  ['paid', {}],
  ['void', { status: 'voided', payments: paid(28_000, 28_000), refund_count: 1 }],
  ['refund', { status: 'open', payments: paid(28_000, 28_000) }],
  ['refundPartial', { payments: paid(28_000, 28_000), fully_refunded: false }],
  ['refundPartial', { refund_count: 1 }],
  ['refund', { refund_count: 1, fully_refunded: true }],
  ['debt', { open_debt_amount: 5_000 }],
  ['debt', { left_unpaid_minor: 5_000 }],
  ['partial', { status: 'open', payments: paid(5_000) }],
  ['open', { status: 'open', payments: paid(0) }],
  ['open', { status: 'open', payments: paid(28_000, 28_000), dropoff: { nota_number: 'SRV-A-0142' } }],
])('an order is "%s" when it says %o', (state, more) => {
  expect(txStateOf(aRecentOrder(more))).toBe(state);
});

test('only what is out of the ordinary is marked in a list', () => {
  expect(txRowTag('paid')).toBeUndefined();
  expect(txRowTag('partial')).toMatchObject({ tone: 'gold' });
  expect(refundStateOf(aRecentOrder())).toBe('none');
});

/**
 * Quantities are texts, as in the record, so a case can also hold '1.5' or '250'.
 */
const line = (name: string, quantity = '1', more = {}) => aRecentLine({ name, quantity, ...more });

// The pattern leaves the hours open and fixes only the minutes. In the second case 180 minutes are
// billed, but the text must show the 60 that were played after the package.
test.each([
  [{ billed_minutes: 120, played: { from: 0, to: 7_200, minutes: 120 } }, /^\d\d\.00 - \d\d\.00, 120 menit$/],
  [{ billed_minutes: 180, played: { from: 0, minutes: 60, afterPackage: true } }, /^lewat paket 60 menit$/],
])('the two lines of a package that was played past its end read as on the receipt: %o', (played, text) => {
  expect(packageTimeText(aRecentLine(played), t, 'id-ID')).toMatch(text);
});

// Cancelled lines are left out while others stand. Of four lines two are named and the rest
// becomes +2. A quantity of 1.5 without a weight unit is not written, as only whole numbers above
// 1 get a ×.
test.each([
  ['Roti, Teh', [line('Kopi', '1', { cancelled: true }), line('Roti'), line('Teh')]],
  ['Kopi ×3, Roti +2', [line('Kopi', '3'), line('Roti'), line('Teh'), line('Jus')]],
  ['Keju', [line('Keju', '1.5')]],
  ['Daging 250 g', [line('Daging', '250', { weight_unit_label: 'gram' })]],
  ['', []],
])('names what was bought as "%s"', (text, lines) => {
  expect(txItemsSummary(lines)).toBe(text);
});

// Teh has no localized names, so it falls back to the name on the receipt even in EN.
test('and in the language of the till, where the menu has it', () => {
  const names = { name_localized: JSON.stringify({ 'id-ID': 'Kopi', 'en-US': 'Coffee' }) };
  expect(txItemsSummary([line('Kopi', '2', names), line('Teh')], 'EN')).toBe('Coffee ×2, Teh');
});

const ani = { customer_name: 'Ani', customer_id: 'c1' };
// The order of the checks shows here: a debt settlement at table 7 reads as a payment, not as a
// table. A name without a customer_id is marked as a guest's. For a service sale with lines the
// customer's name takes the place of the items, and a delivery is captioned as one even there.
test.each<[string, Partial<RecentOrder>, object?]>([
  ['Makan di sini', {}],
  ['Bawa pulang · Tamu: Ani', { fulfillment_type: 'takeaway', customer_name: ' Ani ' }],
  ['Meja 7 · Ani', { table_code: '7', ...ani }],
  ['Bayar utang · Ani', { kind: 'debt_settlement', table_code: '7', ...ani }],
  [
    'DP booking · Ani',
    { lines: [aRecentLine({ line_kind: 'time' })], payments: [aRecentPayment({ deposit: true })], ...ani },
  ],
  ['Grosir', { price_list: 'wholesale', fulfillment_type: 'in_store' }],
  ['Eceran', { price_list: 'retail', fulfillment_type: 'in_store' }],
  ['Latte', { vertical: 'service' }, { service: true, lines: [aRecentLine()] }],
  ['Ani', { vertical: 'service', ...ani }, { service: true, lines: [aRecentLine()] }],
  ['Penjualan jasa · Ani', { vertical: 'service', ...ani }, { service: true }],
  ['Antar', { vertical: 'service', fulfillment_type: 'delivery' }, { service: true }],
])('the caption "%s"', (text, more, options) => {
  expect(txRowTypeLabel(aRecentOrder(more), t, undefined, options)).toBe(text);
});

// Part of a number is enough, and neither capitals nor the spaces in a plate matter.
test('whoever comes back with a nota or a car is found by it', () => {
  const order = aRecentOrder({ dropoff: { nota_number: 'SRV-A-0142', ref_label: 'B 1234 XY' } });
  const finds = (text: string) => matchesRecentOrderQuery(order, text, 'ID');
  expect(['A-0142', 'srv-a-0142', 'b1234xy', 'B 1234'].every(finds)).toBe(true);
  expect(['A-0143', 'B 9999'].some(finds)).toBe(false);
  expect(txNotaLabel(order)).toBe('A-0142, B 1234 XY');
});

test('a line says its name, size, quantity, price and numbers', () => {
  const sized = aRecentLine({
    name: 'Kopi',
    name_localized: '{"id-ID":"Kopi","en-US":"Coffee"}',
    variant_name_localized: '{"id-ID":"Besar","en-US":"Large"}',
    quantity: '2.50',
    unit_price: 10_000,
  });
  expect(displayLineName(sized, 'EN')).toBe('Coffee — Large');
  expect([lineQtyLabel(sized), lineQtyTimesUnit(sized)]).toEqual(['2,5×', '2,5 × Rp 10.000']);

  // The price is kept per gram but shown per 100 g: 12 × 100 = 1,200.
  const weighed = aRecentLine({ quantity: '250', unit_price: 12, weight_unit_label: 'gram' });
  expect([lineQtyLabel(weighed), lineQtyTimesUnit(weighed)]).toEqual(['250 g', '250 g × Rp 1.200/100 g']);

  // cut_parts wins over the quantity, so 0.333333 reads as 1/3, and no unit price is put beside
  // it.
  const third = aRecentLine({ quantity: '0.333333', unit_price: 25_999, cut_parts: 3 });
  expect([lineQtyLabel(third), lineQtyTimesUnit(third)]).toEqual(['1/3', '1/3']);

  expect(lineSerialsText([{ serial_no: 'A1' }, { serial_no: 'B2', refunded: true }], t)).toBe(
    'SN A1 · SN B2 (sudah direfund)',
  );
  // line_gross counts only when tax_inclusive is set; without it the same line shows 28,000.
  expect(txLineAmount(aRecentLine({ tax_inclusive: true, line_gross: 31_080 }))).toBe(31_080);
  expect(txLineAmount(aRecentLine({ line_gross: 31_080 }))).toBe(28_000);
});

// After the record's text come txQtyText, tabQtyText and fmtQty. The point is a decimal one, so
// '3.000' is three. For a zero or a word tabQtyText says 1, while the others keep what was
// written.
test.each([
  ['2.5', '2,5', '2,5', '2.5'],
  ['3.000', '3', '3', '3'],
  ['0', '0', '1', '0'],
  ['banyak', 'banyak', '1', 'banyak'],
])('the quantity %s', (quantity, ...texts) => {
  expect([txQtyText(quantity), tabQtyText(quantity), fmtQty(quantity)]).toEqual(texts);
});

// An empty query finds everything, and 'coffee' is found through the localized name, though the
// line itself says Kopi.
test.each([
  [' #b-0042', true],
  ['', true],
  ['coffee', true],
  ['teh', false],
])('looking for "%s"', (query, found) => {
  const order = aRecentOrder({ lines: [line('Kopi', '1', { name_localized: '{"en-US":"Coffee"}' })] });
  expect(matchesRecentOrderQuery(order, query, 'EN')).toBe(found);
});

test('every way that it was paid by is listed when one says too little', () => {
  expect(listEveryTender(aRecentOrder())).toBe(false);
  expect(listEveryTender(aRecentOrder({ payments: paid(20_000) }))).toBe(true);
  expect(listEveryTender(aRecentOrder({ dp_paid_out: { cash: 5_000 } }))).toBe(true);
  expect(listEveryTender(aRecentOrder({ payments: [] }))).toBe(false);
});

// has_rental: false outweighs the time line, so only the second order is left. The unit belongs to
// another outlet and doesn't make the kind show; a rental among the orders does.
test('played time makes a rental bill, unless the server knows better', () => {
  const time = [aRecentLine({ line_kind: 'time' })];
  const orders = [
    aRecentOrder(),
    aRecentOrder({ lines: time }),
    aRecentOrder({ lines: time, has_rental: false }),
  ];
  expect(filterByTxKind(orders, 'rental')).toEqual([orders[1]]);
  const place = { featureEnabled: true, units: [{ outlet_id: 'here' }], outletId: 'there', orders: [] };
  expect([showsTxKind(place), showsTxKind({ ...place, orders })]).toEqual([false, true]);
});

// Quantities and totals don't set lines apart, but a note or a cancellation does. 0.1 and 0.2 are
// rounded to six decimals and give 0.3, not 0.30000000000000004. Only one of the two has a
// line_gross, so the missing one counts as 0.
test('what was ordered twice is listed once, unless something sets it apart', () => {
  const weighed = (quantity: string, more = {}) => line('Keju', quantity, { line_total: 10_000, ...more });
  const lines = [
    weighed('0.1', { serials: [{ serial_no: 'A1' }] }),
    line('Roti'),
    weighed('0.2', { line_gross: 11_000 }),
    weighed('1', { cancelled: true }),
    weighed('1', { note: 'tipis' }),
  ];
  expect(groupOrderLines(lines).map((each) => [each.name, each.quantity, each.line_total])).toEqual([
    ['Keju', '0.3', 20_000],
    ['Roti', '1', 28_000],
    ['Keju', '1', 10_000],
    ['Keju', '1', 10_000],
  ]);
  expect(groupOrderLines(lines)[0]).toMatchObject({ line_gross: 11_000, serials: [{ serial_no: 'A1' }] });
});

// Packages a and c have different ids but equal looks, parts included, so they become one with
// quantity 2. Its serials are gathered from the parts of both, in the order of the lines: a, then
// c.
test('a package takes its parts along, and only equal packages are counted together', () => {
  const packageOf = (id: string, part: string) => [
    aRecentLine({ id, name: 'Paket' }),
    aRecentLine({ id: `${id} part`, name: part, parent_order_item_id: id, serials: [{ serial_no: id }] }),
  ];
  const lines = [...packageOf('a', 'Teh'), ...packageOf('b', 'Kopi'), ...packageOf('c', 'Teh')];
  const numbersOf = ({ serials = [] }: RecentOrderLine) => serials.map(({ serial_no }) => serial_no).join();
  expect(
    groupOrderLines(lines).map((each) => [each.quantity, each.parts?.[0]?.name, numbersOf(each)]),
  ).toEqual([
    ['2', 'Teh', 'a,c'],
    ['1', 'Kopi', 'b'],
  ]);
});
