/*
 * Tests what a receipt says about a membership, which cart line still needs an owner, and how
 * lines get their days and numbers. The cart tests share one order of a day pass, a course fee and
 * two monthly plans, so that the lines which must be passed over stand beside those that count.
 */
import { receiptRowText } from '@meradin/domain/bill/receiptRows';
import { expect, test, vi } from 'vitest';
import { emptyCart } from '../../cart/cart';
import { aCartLine } from '../../order/cartLine.fixture';
import { aMenuItem } from '../../till/menuItem.fixture';
import { lineWithoutOwner, prepareMemberLines } from './memberLines';
import { memberReceiptRows, receiptDay } from './receiptRows';

// The second and third have the shape of a date but are no day of the calendar, so nothing is
// printed for them.
test.each([
  ['2026-11-08', '8 Nov 2026'],
  ['2026-02-30', ''],
  ['2026-13-01', ''],
])('%s stands on a receipt as "%s"', (day, said) => expect(receiptDay(day)).toBe(said));

test('a receipt says whose a membership is, and for which days', () => {
  const claim = { startsOn: '2027-01-06', endsOn: '2027-02-05', renewal: true };
  const member = { beneficiary: { id: '1', name: 'Alya' }, claim, memberNo: 'M-0020001' };
  const said = (...about: Parameters<typeof memberReceiptRows>) =>
    memberReceiptRows(...about).map(receiptRowText);
  expect(said(member, { dayPass: false, today: '2027-01-07' })).toEqual([
    'Untuk: Alya (M-0020001)',
    'Perpanjang: 6 Jan 2027 s/d 5 Feb 2027',
  ]);
  // A day pass needs no member data: its day is the today that is handed in.
  expect(said(undefined, { dayPass: true, today: '2027-01-07' })).toEqual([
    'Masuk: 7 Jan 2027',
    'Berlaku hari ini saja',
  ]);
});

const month = { duration_unit: 'months', duration_value: 1 } as const;
const plan = aMenuItem('Bulanan', 300_000, { id: 'plan', kind: 'member', member: month });
const pass = aMenuItem('Bulanan', 300_000, {
  id: 'pass',
  kind: 'member',
  member: { ...month, day_pass: true },
});
/**
 * Billed monthly, so planOfLine gives null for it and it gets neither an owner nor days.
 */
const fee = aMenuItem('Bulanan', 300_000, {
  id: 'fee',
  kind: 'member',
  member: { ...month, billing: 'monthly_due' },
});
const items = new Map([plan, pass, fee].map((item) => [item.id, item]));
const rina = { id: 'rina', name: 'Rina' };
/**
 * Line ids are positions: '0' is the pass, '1' the fee, '2' and '3' the plans. Only the last two
 * can ask for an owner.
 */
const order = ['pass', 'fee', 'plan', 'plan'].map((itemId, at) => aCartLine({ id: `${at}`, itemId }));

/**
 * The keys of whose are line ids; a key written as 2 is the string '2' in the object.
 */
const forWhom = (whose: Record<string, typeof rina>) =>
  order.map((line) => {
    const beneficiary = whose[line.id];
    return beneficiary ? { ...line, member: { beneficiary, claim: null, memberNo: null } } : line;
  });

test('each of several memberships asks whose it is, and a single one is for the customer', () => {
  const asked = (cart: object) => lineWithoutOwner({ ...emptyCart, order, ...cart }, items)?.id;
  expect(asked({})).toBe('2');
  // With two plans in the cart, a named customer is not enough: the first line without a
  // beneficiary still asks.
  expect(asked({ customer: rina })).toBe('2');
  expect(asked({ customer: rina, order: forWhom({ 2: rina }) })).toBe('3');
  expect(asked({ customer: rina, order: forWhom({ 2: rina, 3: rina }) })).toBeUndefined();
  // The slice drops line '3'. One plan is left, and it falls to the customer.
  expect(asked({ customer: rina, order: order.slice(0, 3) })).toBeUndefined();
});

const budi = { id: 'budi', name: 'Budi' };
test.each([
  [
    'two friends get a month and a card each',
    budi,
    [
      ['M-0020001', '2027-01-06', '2027-02-05'],
      ['M-0020002', '2027-01-06', '2027-02-05'],
    ],
  ],
  [
    'one person gets two months, one after the other, and one card',
    rina,
    [
      ['M-0020001', '2027-01-06', '2027-02-05'],
      ['M-0020001', '2027-02-06', '2027-03-05'],
    ],
  ],
])('%s, also when the payment is opened again', async (_, second, said) => {
  let given = 0;
  const nextNumber = vi.fn(async () => `M-002000${++given}`);
  // Nobody owns anything yet, so a second period can only follow from the line above it in the
  // cart: after one that ends on 2027-02-05, Rina's next starts on 2027-02-06.
  const sale = { items, saleDate: '2027-01-06', rowsFor: () => [], nextNumber };
  const cart = { ...emptyCart, order: forWhom({ 2: rina, 3: second }), customer: rina };
  const first = await prepareMemberLines(cart, sale);
  const days = [...first.values()].map(({ memberNo, claim }) => [memberNo, claim?.startsOn, claim?.endsOn]);
  expect(days).toEqual(said);
  // The lines now carry what the first run prepared, as they do when payment is opened again. The
  // second run must take those numbers over; for the two friends a newly drawn one would be
  // M-0020003 and no longer equal the first result.
  const again = cart.order.map((line) => ({ ...line, member: first.get(line.id) }));
  expect(await prepareMemberLines({ ...cart, order: again }, sale)).toEqual(first);
  expect(nextNumber).toHaveBeenCalledTimes(given);
});
