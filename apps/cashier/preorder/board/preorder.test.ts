/*
 * Checks how preorders are sorted into lists, searched, grouped by customer and put into messages.
 * The helpers build orders from the shared drop-off fixture and pass them through preordersOf with
 * a fixed time and offset, so the results don't depend on the clock of the machine. Each case
 * overrides only the fields that it is about, and mostly compares order ids.
 */
import { localDate } from '@meradin/domain/schedule/localDate';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import type { Goods } from '../../titipan/board/goods';
import { aDropOff } from '../../titipan/board/goods.fixture';
import { preorderContact } from './contact';
import { endOfDay } from './dayText';
import { ordersOf, type Preorder, preordersOf, type ReadyMark } from './preorder';
import { actionRow, isFoundBy, listsOf } from './preorderSections';

/**
 * Noon on 7 January on the wall of an outlet at UTC+7, the offset that most of these tests use.
 */
const now = '2026-01-07T05:00:00.000Z';
const umbrella = { ...aDropOff().lines[1]!, name: { 'id-ID': 'Payung Lipat' }, quantity: '2' };

/**
 * By default 2 pieces are wanted and none has come; more is spread last, so a case can override
 * any of it.
 */
const ordered = (id: string, more: Partial<Goods> = {}): Goods =>
  aDropOff({
    order_id: id,
    nota_number: `PRE-A-${id}`,
    lines: [umbrella],
    goods_qty: '2',
    goods_ready_qty: '0',
    ...more,
  });
const preorders = (goods: Goods[], marks: ReadyMark[] = []): Preorder[] =>
  preordersOf(goods, marks, { now, offsetMin: 7 * 60 });
const mark = (orderId: string, goodsReadyQty: string) =>
  ({ kind: 'titipanLinesReady', orderId, goodsReadyQty, enqueuedAt: now }) as ReadyMark;
/**
 * One day before now, which is short of the three days after which the contact turns to a
 * reminder.
 */
const came = { status: 'ready', goods_ready_at: '2026-01-06T05:00:00.000Z' } as const;
const fetched = { status: 'collected', status_changed_at: now } as const;
const inStock = { preorder: { stock_ready: true } } as Partial<Goods>;
const ids = (rows: readonly Preorder[]) => rows.map(({ order_id }) => order_id);

test('each order stands in the list where somebody has to do something with it', () => {
  // 0003 was due until 23:59:59 on 5 January at UTC+7, so it is late although it is in stock like
  // 0002. The collected ones differ in money alone: 0007 has an overpayment that was kept, 0008
  // still owes, and for 0009 the awaited amount covers the rest.
  const lists = listsOf(
    preorders([
      ordered('0001'),
      ordered('0002', inStock),
      ordered('0003', { ready_at: '2026-01-05T16:59:59.000Z', ...inStock }),
      ordered('0004', came),
      ordered('0005', { unavailable_at: now }),
      ordered('0006', { status: 'collected', paid_minor: 72_800, balance_minor: 0 }),
      ordered('0007', { status: 'collected', paid_minor: 72_800, overpaid_kept_minor: 5_000 }),
      ordered('0008', { ...fetched, paid_minor: 50_000 }),
      ordered('0009', { ...fetched, paid_minor: 50_000, awaited_minor: 22_800, balance_minor: 0 }),
    ]),
  );
  expect(Object.fromEntries(Object.entries(lists).map(([key, rows]) => [key, ids(rows)]))).toEqual({
    waiting: ['0001'],
    come: ['0002'],
    late: ['0003'],
    ready: ['0004'],
    action: ['0005', '0007'],
    short: ['0008'],
    gone: ['0006', '0009'],
  });
});

test('what is owed for fetched goods leaves out money that another till still sends', () => {
  // Of 72,800 in all, 50,000 is paid and 10,000 is on its way from another till. That leaves
  // 12,800 to ask for, and not 22,800.
  const about = { paid_minor: 50_000, awaited_minor: 10_000, balance_minor: 12_800 };
  const [short] = listsOf(preorders([ordered('0001', { ...fetched, ...about })])).short;
  const time = { now: Date.parse(now), offsetMin: 7 * 60, reminderDays: 3 };
  expect(actionRow(short!, { t: (key) => key, locale: 'id-ID', time })).toMatchObject({
    amount: 12_800,
    note: 'preorderBoard.short',
  });
});

test('a mark that waits for the server shows at once', () => {
  const marked = (quantity: string) => preorders([ordered('0001')], [mark('0001', quantity)])[0]!;
  // 2 of 2 makes the order ready, with the time at which the mark was queued as goods_ready_at. 1
  // of 2 changes the quantity and leaves the status as received.
  expect(marked('2')).toMatchObject({ status: 'ready', goods_ready_at: now, place: { column: 'ready' } });
  expect(marked('1')).toMatchObject({ status: 'received', goods_ready_qty: '1' });
});

test('a customer sees all that is theirs, and nothing of somebody without a phone', () => {
  const all = preorders([
    ordered('0001'),
    ordered('0002', came),
    ordered('0003', { customer_phone_e164: '+628120000999' }),
    ordered('0004', { status: 'collected' }),
    ordered('0005', { customer_phone_e164: null }),
    ordered('0006', { customer_phone_e164: null }),
    ordered('0007', {
      customer_phone_e164: null,
      preorder: { split_root: { order_id: '0005', nota_number: 'PRE-A-0005', status: 'received' } },
    } as Partial<Goods>),
  ]);
  // 0002 is ready and comes before 0001. 0003 has another phone number and 0004 has been
  // collected, so both are left out.
  expect(ids(ordersOf(all, all[0]!))).toEqual(['0002', '0001']);
  // What was taken ahead of the rest belongs to it.
  expect(ids(ordersOf(all, all[4]!))).toEqual(['0005', '0007']);
  // 0005 and 0006 both lack a phone, yet aren't taken for one customer; 0007 is tied to 0005 by
  // its split_root, and the link works from either side.
  expect(ids(ordersOf(all, all[6]!))).toEqual(['0005', '0007']);
});

test.each([
  ['pre-a-0001', true],
  ['payung', true],
  ['0812 0000', true],
  ['+62812', true],
  ['42', false],
  // The end of the phone number, and another nota.
  ['A-0142', false],
])('"%s" finds it: %s', (query, isFound) => {
  // Letter case doesn't count, and a phone number is found from its beginning, whether written
  // with 0 or with +62.
  expect(isFoundBy(preorders([ordered('0001')])[0]!, query, 'id-ID')).toBe(isFound);
});

test('a day ends by the clock on the wall', () => {
  // Midnight UTC plus a day less one second is 23:59:59; taking off 480 minutes gives 15:59:59Z.
  // The two lines below check that this second still belongs to 5 January and the next one to the
  // 6th.
  expect(endOfDay('2026-01-05', 480)).toBe('2026-01-05T15:59:59.000Z');
  expect(localDate(Date.parse('2026-01-05T15:59:59.000Z'), 480)).toBe('2026-01-05');
  expect(localDate(Date.parse('2026-01-05T16:00:00.000Z'), 480)).toBe('2026-01-06');
});

/**
 * reminderDays is 7 here, yet goods that came on 3 January already open on the reminder: the
 * contact goes by its own limit of three days.
 */
const words = {
  time: { now: Date.parse(now), offsetMin: 420, reminderDays: 7 },
};
const outlet = { name: 'Toko Serambi' } as Outlet;

test('nobody hears that goods are there which aren’t', () => {
  // The optional chaining keeps two results apart: undefined means that there is no contact at
  // all, as for a customer who has stopped messages, and null that there are texts but none is
  // opened beforehand.
  const opensOn = (more: Partial<Goods>) =>
    preorderContact(preorders([ordered('1', more)])[0]!, [], outlet, words)?.initial;
  expect([
    opensOn({}),
    opensOn(came),
    opensOn({ ...came, goods_ready_at: '2026-01-03T05:00:00.000Z', ready_at: '2026-01-03T05:00:00.000Z' }),
    opensOn({ ready_at: '2026-01-05T16:59:59.000Z' }),
    opensOn({ unavailable_at: now }),
    opensOn({ customer_stopped: true }),
    opensOn({ goods_qty: '5', goods_ready_qty: '2' }),
  ]).toEqual([null, 'ready', 'reminder', 'date_changed', 'unavailable', undefined, 'partial_ready']);
});

test('of goods that came in two parts, the customer hears of the number that they have, and what is still to come', () => {
  const root = { order_id: '0007', nota_number: 'PRE-A-0007', status: 'received' } as const;
  // 0007 still waits for 3 pieces while 0018, split off from it, has its 2 on the shelf. That
  // makes 2 of 5, under the root's number and with the root's deposit of 22,500.
  const all = preorders([
    ordered('0007', { goods_qty: '3', paid_minor: 22_500 }),
    ordered('0018', { ...came, preorder: { split_root: root } as Goods['preorder'] }),
  ]);
  // Takes the text that the sheet would open on, so the choice of message is checked along with
  // its words. When the root has been collected, the part counts as an ordinary ready order and
  // the text no longer speaks of a rest.
  const told = (rows: readonly Preorder[]) => {
    const contact = preorderContact(all[1]!, rows, outlet, words);
    return contact?.choices.find(({ kind }) => kind === contact.initial)?.text;
  };
  expect(told(all)).toMatch(/2 dari 5 pesanan .*PRE-A-0007.* 3 lagi kami kabari.* DP Rp 22\.500 tetap/);
  // The rest has been fetched meanwhile.
  expect(told(preorders([ordered('0007', { status: 'collected' })]))).toMatch(
    /sudah datang dan bisa diambil/,
  );
});
