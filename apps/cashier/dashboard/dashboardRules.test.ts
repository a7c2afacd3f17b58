import { periodAsOf } from '@meradin/domain/schedule/reportPeriod';
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { beforeAll, expect, test } from 'vitest';
import { ensureLangLoaded, type Translate, translate } from '../i18n/translate';
import { attentionItems } from './attentionItems';
import { isWorthALook, staffFacts } from './cards/staffFacts';
import { expectedIn, lastDayOf } from './expectedIn';

beforeAll(() => ensureLangLoaded('ID'));

test.each([
  ['today', '2026-12-23', 170],
  // What is known of the days until Sunday, and of those until the last of the month.
  ['week', '2026-12-27', 190],
  ['month', '2026-12-31', 190],
  ['lastMonth', null, 0],
] as const)('the forecast of %s goes to %s', (range, until, expected) => {
  expect(lastDayOf(periodAsOf(range, '2026-12-23'), '2026-12-23')).toBe(until);
  if (!until) return;
  const days = [
    { date: '2026-12-23', expected_minor: 100 },
    { date: '2026-12-26', expected_minor: 20 },
  ].filter(({ date }) => date <= until);
  expect(expectedIn(days, { today: '2026-12-23', received: 100, receivedToday: 30 })).toBe(expected);
});

test.each([
  [90_000, 100_000, 0, true],
  [91_000, 100_000, 0, false],
  [50_000, 0, 0, false],
  [200_000, 100_000, 1, true],
])(
  '%i after %i with %i refunds is worth a look: %s',
  (paid_minor, previous_paid_minor, refund_count, isOne) => {
    expect(isWorthALook({ paid_minor, previous_paid_minor, refund_count })).toBe(isOne);
  },
);

const NOW = Date.parse('2026-12-23T12:00:00Z');
const CALM: DashboardAttention = {
  running: { by_channel: [], ready_seconds: null },
  open_bills: ['2026-12-23T09:01:00Z'],
  stock: { negative: 0, out: 0, low: 0, rows: [] },
  forgotten_shifts: [],
  last_closes: [],
  uncounted_drawers: [],
  open_drawers: [],
  late_rounds: [],
  preorder_returns: [],
};
const itemsOf = (more: Partial<DashboardAttention>, others: object = {}) =>
  attentionItems(
    {
      attention: { ...CALM, ...more },
      unsent: 0,
      uncosted: 0,
      now: NOW,
      locale: 'id-ID',
      isOfAll: false,
      ...others,
    },
    (key, values) => translate(key, 'ID', values),
  );

const aClose = (variance_minor: number, outlet_name = 'Tebet') => ({
  outlet_id: outlet_name,
  outlet_name,
  closed_at: '2026-12-23T08:04:00Z',
  cashier_name: 'Nur',
  variance_minor,
  expected_minor: 1_246_000,
  counted_minor: 1_246_000 + variance_minor,
  shift_id: 'a',
  business_date: '2026-12-23',
});
const aStock = (negative: number, out: number, low: number): Partial<DashboardAttention> => ({
  stock: {
    negative,
    out,
    low,
    rows: [
      { outlet_id: 'a', item_variant_id: 'b', item_name: 'Donat', stock: -2 },
      { outlet_id: 'a', item_variant_id: 'c', item_name: 'Susu Oat', stock: 0 },
    ],
  },
});
const aRound = { table_code: '6', order_number: 'A-12', sent_at: '2026-12-23T11:36:00Z' };

test('a calm day has nothing to look after', () => {
  expect(itemsOf({ last_closes: [aClose(0)] })).toEqual([]);
});

test.each([
  [aStock(1, 0, 0), '1 stok di bawah nol', 'Donat', 'danger', 'stok'],
  [aStock(0, 3, 0), '3 item habis', 'Susu Oat, …', 'danger', 'stok'],
  [aStock(0, 0, 3), '3 item hampir habis', '', 'warn', 'stok'],
  [{ late_rounds: [aRound, aRound] }, '2 pesanan telat', 'Meja 6, sudah 24 mnt', 'danger', 'pesanan-aktif'],
  [
    { late_rounds: [{ ...aRound, table_code: null }] },
    ...(['1 pesanan telat', 'A-12, sudah 24 mnt', 'danger', 'pesanan-aktif'] as const),
  ],
  [
    { open_bills: ['2026-12-23T09:00:00Z'] },
    ...(['1 bon sudah terbuka lebih dari 3 jam', 'Yang terlama 3 j 0 mnt', 'warn', 'pesanan-aktif'] as const),
  ],
])('%j says "%s"', (more, ...said) => {
  expect(itemsOf(more).map(({ title, about, tone, place }) => [title, about, tone, place])).toEqual([said]);
});

test('cash that nobody counted is named with what the next shift began with', () => {
  const { variance_minor: _, counted_minor: __, cashier_name: ___, ...close } = aClose(0);
  const drawer = { ...close, expected_minor: 1_362_500, reopened_minor: 500_000 };
  const [item] = itemsOf({ uncounted_drawers: [drawer] });
  expect(item).toMatchObject({ title: 'Laci belum dihitung, seharusnya', amount: 1_362_500, place: drawer });
  expect(item!.about).toMatch(/^Ditutup otomatis .*, dibuka lagi dengan Rp.500.000$/);
});

test('money that goes back to customers leads to the board of what they ordered', () => {
  const preorder_returns = [{ outlet_id: 'a', outlet_name: 'Tebet', count: 2, amount_minor: 45_000 }];
  expect(itemsOf({ preorder_returns }, { isOfAll: true })).toMatchObject([
    { title: 'Kembalikan uang', amount: 45_000, about: 'Tebet, 2 pre-order', place: 'preorder' },
  ]);
});

test('of all outlets, each tells its own drawer, and how it comes to what is missing', () => {
  const last_closes = [aClose(-75_000, 'Pasar Minggu'), aClose(0, 'Depok'), aClose(49_999, 'Tebet')];
  expect(itemsOf({ last_closes }, { isOfAll: true })).toMatchObject([
    {
      title: 'Kas kurang',
      amount: 75_000,
      tone: 'danger',
      place: last_closes[0],
      about: expect.stringMatching(/^Pasar Minggu, Nur tutup shift/),
      sums: [
        ['Seharusnya ada', 1_246_000],
        ['Dihitung', 1_171_000],
      ],
    },
    { title: 'Kas lebih', amount: 49_999, tone: 'warn' },
  ]);
});

test('what presses most comes first', () => {
  const shift = {
    outlet_id: 'a',
    outlet_name: 'Tebet',
    cashier_name: 'Rani',
    opened_at: '2026-12-22T02:00:00Z',
  };
  const all = { forgotten_shifts: [shift], last_closes: [aClose(-2_000)], late_rounds: [aRound] };
  const keys = itemsOf({ ...all, ...aStock(0, 1, 0) }, { unsent: 2, uncosted: 1 }).map(({ key }) => key);
  expect(keys).toEqual(['shift-a', 'drawer-Tebet', 'unsent', 'late', 'out', 'hpp']);
});

test.each([
  [4, 220_000, ['Bagian 100%', 'Transaksi 4', 'Rata-rata 66000', 'Refund 1 kali, 44000 (17%)']],
  // Of an earlier day, by somebody who isn't here.
  [0, -44_000, ['Transaksi 0', 'Refund 1 kali, 44000']],
])('what a cashier sold with %i sales and a refund', (orders_count, paid_minor, expected) => {
  const row = {
    user_id: 'nur',
    name: 'Nur',
    orders_count,
    paid_minor,
    net_sales_minor: 0,
    discount_minor: 0,
  };
  const more = { refund_count: 1, refund_minor: 44_000, serving_seconds: null, previous_paid_minor: 0 };
  const t: Translate = (key, values) => translate(key, 'ID', values);
  const facts = staffFacts({ ...row, ...more }, { total: paid_minor, before: '', amount: String, t });
  expect(facts.map((fact) => fact.join(' '))).toEqual(expected.toSpliced(-1, 0, 'Penjualan bersih 0'));
});

test('of all outlets, each tells what runs out there and who waits, and leads to itself', () => {
  const at = (outlet_name: string, more: Partial<DashboardAttention>) => ({
    ...CALM,
    ...more,
    outlet_id: outlet_name,
    outlet_name,
  });
  const by_outlet = [at('Tebet', aStock(0, 1, 0)), at('Bekasi', { late_rounds: [aRound] }), at('Depok', {})];
  const items = itemsOf({ by_outlet, ...aStock(0, 1, 0), late_rounds: [aRound] }, { isOfAll: true });
  expect(items.map(({ title, about, place }) => [title, about, place])).toEqual([
    ['1 pesanan telat', 'Bekasi, Meja 6, sudah 24 mnt', { outlet_id: 'Bekasi', view: 'pesanan-aktif' }],
    ['1 item habis', 'Tebet, Susu Oat', { outlet_id: 'Tebet', view: 'stok' }],
  ]);
});
