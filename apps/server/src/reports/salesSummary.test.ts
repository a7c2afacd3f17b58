import { randomUUID } from 'node:crypto';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { orders, payments, refunds } from '../bills/rows.ts';
import { accounts, users } from '../core/identity.ts';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { mistakenPayments } from '../shift/mistakenPayments.ts';
import { shifts } from '../shift/shiftRows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { salesSummary } from './salesFigures.ts';
import { sendSalesSummaries } from './sendSalesSummaries.ts';

const server = await startTestServer({ jobs: [sendSalesSummaries] });
afterAll(() => server.close());
beforeEach(() => {
  server.inbox.whatsApp = 'send';
});

const DAY = '2026-03-04';
let people = 0;

/** An owner whose number and address are proven. */
function prove(account: string, more: Partial<typeof accounts.row> = {}) {
  const n = ++people;
  const contact = { phone_e164: `+62811000${n}`, email: `owner${n}@kedai.test` };
  const proven = { phone_verified_at: 'then', email_verified_at: 'then' };
  server.store.server.update(accounts, account, { ...contact, ...proven, ...more });
  const heard = (to: string) => server.inbox.list(to).map(({ text }) => text);
  return { phone: () => heard(contact.phone_e164), email: () => heard(contact.email) };
}

/** A sale at that hour in Greenwich, in a shift that began an hour earlier. */
async function sellOn(shop: TestBusiness, hour = 5) {
  const till = await openTill(shop);
  const { order_id } = (await till.outbox.post('/v1/sales', aSale(shop.outlet.id, { queued: true }))).body;
  const time = (at: number) => new Date(Date.parse(DAY) + at * 3_600_000).toISOString();
  shop.db.update(orders, order_id, { closed_at: time(hour) });
  for (const { id } of shop.db.list(payments, { order_id }))
    shop.db.update(payments, id, { processed_at: time(hour) });
  shop.db.update(shifts, till.shiftId, { opened_at: time(hour - 1) });
  return till;
}

test('each owner hears once of a day, when it is over, in their language and where they have proven to be', async () => {
  const shop = await server.business({ outlet: { day_end_cutoff_time: '02:00' } });
  const owner = prove(shop.owner.user.account_id!, { locale: 'en-US' });
  const second = server.store.server.insert(accounts, { display_name: 'Siti', session_version: 1 });
  shop.db.insert(users, { display_name: 'Siti', role: 'owner', outlet_ids: [], account_id: second.id });
  const unproven = prove(second.id, { phone_verified_at: null, email_verified_at: null });
  await sellOn(shop);

  server.timer.run('2026-03-04T18:59:00.000Z');
  expect(owner.phone()).toEqual([]);
  for (const at of ['04T19:00', '04T19:01', '05T03:00']) server.timer.run(`2026-03-${at}:00.000Z`);
  const { received_minor } = salesSummary(shop.db, { outlets: [shop.outlet], from: DAY, to: DAY });
  expect(owner.phone()).toEqual([
    expect.stringMatching(new RegExp(`Wednesday, March 4\nMoney received: ${formatIDR(received_minor)}\n`)),
  ]);
  // Nothing moved on the day after.
  server.timer.run('2026-03-05T19:00:00.000Z');
  expect([owner.phone().length, owner.email(), unproven.phone(), unproven.email()]).toEqual([1, [], [], []]);
});

test('what lies between the sales of a day and its money is told on that day, and no other', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${DAY}T05:00:00.000Z`) });
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  let till = await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  const paid = (method: string, amount = 28_000) => ({
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    payment: { method, amount },
  });
  const sell = (method: string) =>
    till.post(
      '/v1/sales',
      aSale(shop.outlet.id, { ...paid(method), customer_id: id, bon: { customer_id: id } }),
    );
  await till.post(`/v1/customers/${id}/stored-value/topup`, paid('cash', 100_000));
  for (const method of ['stored_value', 'tab', 'cash']) await sell(method);
  vi.setSystemTime('2026-03-05T05:00:00.000Z');
  till = await openTill(shop);
  await till.post(`/v1/debts/${shop.db.first(debts, {})!.id}/payments`, paid('cash'));
  vi.setSystemTime('2026-03-06T05:00:00.000Z');
  till = await openTill(shop);
  await sell('cash');
  for (const day of ['04', '05', '06']) server.timer.run(`2026-03-${day}T17:00:00.000Z`);
  const told = owner.phone().map((text) => text.split('\n').slice(1, -1));
  expect(told.toReversed()).toEqual([
    [
      'Uang diterima: Rp 128.000',
      'Penjualan: Rp 84.000, 3 transaksi, rata-rata Rp 28.000',
      'Dibayar di muka: Rp 100.000',
      'Belum dibayar (utang): Rp 28.000',
      'Dari saldo, DP, poin, voucher: Rp 28.000',
    ],
    ['Uang diterima: Rp 28.000', 'Penjualan: Rp 0', 'Bayar utang: Rp 28.000'],
    ['Uang diterima: Rp 28.000', 'Penjualan: Rp 28.000, 1 transaksi, rata-rata Rp 28.000'],
  ]);
});

test('what was given back is what left the drawer, rounded as it was', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  await sellOn(shop);
  const { id: order_id } = shop.db.first(orders, { outlet_id: shop.outlet.id })!;
  shop.db.insert(refunds, {
    order_id,
    amount: 13_200,
    cash_rounding_minor: 200,
    lines: [],
    created_at: `${DAY}T05:30:00.000Z`,
  } as never);
  server.timer.run('2026-03-04T18:59:00.000Z');
  expect(owner.phone()).toEqual([expect.stringContaining(`Refund: ${formatIDR(13_000)}`)]);
});

test('whoever closes the day sends it on its way, and what the count found goes along', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const { shiftId } = await sellOn(shop);
  server.timer.run('2026-03-04T14:00:00.000Z');
  expect(owner.phone()).toEqual([]);
  const counted = {
    expected_cash: 50_000,
    counted_cash: 45_000,
    cash_count_skipped: false,
    figures: { payment_breakdown: { cash: 28_000, edc_card: 20_000, qris: 10_000 } } as never,
    noncash_counts: { edc_card: 18_000, qris: 7_000 },
  };
  // That it came by a code was told after the close.
  const [payment] = shop.db.list(payments);
  const explained = { payment_id: payment!.id, shift_id: shiftId, method: 'qris', amount: 3_000 };
  shop.db.insert(mistakenPayments, explained);
  shop.db.update(shifts, shiftId, { ...counted, closed_at: '2026-03-04T14:01:00.000Z', is_end_of_day: true });
  for (const at of ['04T14:02', '04T14:03', '04T17:00']) server.timer.run(`2026-03-${at}:00.000Z`);
  expect(owner.phone()).toEqual([
    expect.stringMatching(
      /sampai 21\.01\n(.*\n)+Kas kurang Rp 5\.000 \(Staf cashier\)\nKartu.* kurang Rp 2\.000 \(Staf cashier\)\nAtur/,
    ),
  ]);
});

test.each([
  ['and counts it has counted both', 587_000, true],
  ['and counts it, but began with less, has not', 500_000, false],
  ['has counted neither yet', null, false],
])(
  'whoever goes on with what lay in a drawer that nobody had counted %s',
  async (_, counted_cash, isCounted) => {
    const shop = await server.business();
    const owner = prove(shop.owner.user.account_id!);
    const { shiftId } = await sellOn(shop);
    const lay = { expected_cash: 525_000, counted_cash: null, cash_count_skipped: true };
    const { id: _id, ...forgotten } = shop.db.update(shifts, shiftId, {
      ...lay,
      closed_at: `${DAY}T12:30:00.000Z`,
    });
    shop.db.insert(shifts, {
      ...forgotten,
      opened_at: `${DAY}T12:38:00.000Z`,
      float_from: shiftId,
      opening_float: counted_cash === 500_000 ? 438_000 : 525_000,
      cash_count_skipped: counted_cash === null,
      closed_at: `${DAY}T13:00:00.000Z`,
      expected_cash: counted_cash ?? 587_000,
      counted_cash,
    });
    server.timer.run('2026-03-04T17:00:00.000Z');
    expect(owner.phone()).toEqual([expect.stringContaining('Uang diterima')]);
    expect(owner.phone()[0]!.includes('Ada laci yang belum dihitung.')).toBe(!isCounted);
  },
);

const GONE = 'Kas kurang Rp 22.000 (5 Maret)';
test.each([
  ['nobody had counted, and says that the rest is there', null, 'there', 250_000, [GONE]],
  ['was counted, and doesn’t know where the rest is', 272_000, 'missing', 250_000, [GONE]],
  [
    'was counted, and loses more',
    272_000,
    'missing',
    242_000,
    ['Kas kurang Rp 8.000 (Staf cashier, 5 Maret)', GONE],
  ],
  ['was counted, and finds the rest again', 272_000, 'missing', 272_000, []],
  [
    'nobody had counted, and finds some of it again',
    null,
    'there',
    260_000,
    ['Kas kurang Rp 12.000 (5 Maret)'],
  ],
  ['was counted, and says that the rest lies in the safe', 272_000, 'taken', 250_000, []],
] as const)(
  'whoever begins with less than lay in a drawer that %s isn’t named for it',
  async (_, before, rest, counted_cash, found) => {
    const shop = await server.business();
    const owner = prove(shop.owner.user.account_id!);
    const { shiftId } = await sellOn(shop);
    const night = { opening_float: 244_000, expected_cash: 272_000, closed_at: '2026-03-04T16:50:00.000Z' };
    const { id: _id, ...shift } = shop.db.update(shifts, shiftId, {
      ...night,
      counted_cash: before,
      cash_count_skipped: before === null,
    });
    server.timer.run('2026-03-04T17:00:00.000Z');
    const next = shop.db.insert(shifts, {
      ...shift,
      opening_float: 250_000,
      rest,
      opened_at: '2026-03-05T10:00:00.000Z',
      closed_at: null,
    });
    const closed = { closed_at: '2026-03-05T15:00:00.000Z', cash_count_skipped: false };
    shop.db.update(shifts, next.id, { ...closed, expected_cash: 250_000, counted_cash });
    for (const at of ['05T17:00', '06T17:00']) server.timer.run(`2026-03-${at}:00.000Z`);
    expect(
      owner
        .phone()
        .toReversed()
        .slice(1)
        .flatMap((text) => text.split('\n').slice(1, -1)),
    ).toEqual(found);
  },
);

test('what the last drawer of a day lacks that was counted after its end is told at once, and once', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const { shiftId } = await sellOn(shop, 13);
  const { id: _id, ...shift } = shop.db.get(shifts, shiftId);
  const count = (id: string, at: string, more: object) =>
    shop.db.update(shifts, id, { closed_at: `2026-03-${at}:00.000Z`, expected_cash: 28_000, ...more });
  server.timer.run('2026-03-04T17:00:00.000Z');
  count(shiftId, '04T17:15', { counted_cash: 20_000, is_end_of_day: true });
  // Another till has begun the next one by then.
  const next = shop.db.insert(shifts, { ...shift, opened_at: '2026-03-04T17:15:30.000Z' });
  for (const at of ['04T17:16', '04T17:17']) server.timer.run(`2026-03-${at}:00.000Z`);
  expect(owner.phone()).toHaveLength(2);
  expect(owner.phone()[0]!.split('\n').slice(1, -1)).toEqual(['Kas kurang Rp 8.000 (Staf cashier, 4 Maret)']);
  // The morning's shift isn't the last one of its day.
  count(next.id, '05T06:00', { counted_cash: 27_000 });
  server.timer.run('2026-03-05T06:01:00.000Z');
  expect(owner.phone()).toHaveLength(2);
  server.timer.run('2026-03-05T17:00:00.000Z');
  expect(owner.phone()[0]!.split('\n').slice(1, -1)).toEqual(['Kas kurang Rp 1.000 (Staf cashier, 5 Maret)']);
});

test('who counts what somebody else’s drawer lacks isn’t taken for whoever lost it', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const { shiftId } = await sellOn(shop);
  const { user } = await shop.staff('cashier', { display_name: 'Budi' });
  server.timer.run('2026-03-04T17:00:00.000Z');
  const counted = { expected_cash: 28_000, counted_cash: 20_000, closed_by_user_id: user.id };
  shop.db.update(shifts, shiftId, { ...counted, closed_at: '2026-03-05T10:00:00.000Z' });
  server.timer.run('2026-03-05T17:00:00.000Z');
  expect(owner.phone()[0]).toContain('\nKas kurang Rp 8.000 (Staf cashier, 4 Maret, dihitung Budi)\n');
});

test('what a shop takes in after it has closed the day is told when it closes it again, or at its end', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const { shiftId } = await sellOn(shop);
  shop.db.update(shifts, shiftId, { closed_at: '2026-03-04T07:00:00.000Z', is_end_of_day: true });
  server.timer.run('2026-03-04T07:01:00.000Z');
  const again = await sellOn(shop, 11);
  server.timer.run('2026-03-04T11:01:00.000Z');
  shop.db.update(shifts, again.shiftId, { closed_at: '2026-03-04T12:00:00.000Z', is_end_of_day: true });
  for (const at of ['04T12:01', '04T12:02']) server.timer.run(`2026-03-${at}:00.000Z`);
  await sellOn(shop, 13);
  for (const at of ['04T13:01', '04T17:00', '04T17:01']) server.timer.run(`2026-03-${at}:00.000Z`);
  expect(owner.phone()).toEqual([
    expect.stringContaining('4 Maret\nUang diterima: Rp 84.000'),
    expect.stringContaining('4 Maret, sampai 19.00\nUang diterima: Rp 56.000'),
    expect.stringContaining('4 Maret, sampai 14.00\nUang diterima: Rp 28.000'),
  ]);
});

test('what becomes known after a day was told comes with the next message, also when that day brought nothing', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const sold = await sellOn(shop, 13);
  const night = { opened_at: '2026-03-04T10:00:00.000Z', closed_at: '2026-03-04T17:20:00.000Z' };
  server.timer.run('2026-03-03T17:00:00.000Z');
  server.timer.run('2026-03-04T17:00:00.000Z');
  shop.db.update(shifts, sold.shiftId, { ...night, expected_cash: 265_000, counted_cash: 215_000 });
  const late = await sellOn(shop, 14);
  shop.db.remove(shifts, late.shiftId);
  for (const at of ['05T17:00', '05T17:01', '06T17:00']) server.timer.run(`2026-03-${at}:00.000Z`);
  const [next, first, ...others] = owner.phone();
  expect(first).toContain('4 Maret\nUang diterima: Rp 28.000');
  expect(next!.split('\n').slice(1, -1)).toEqual([
    'Kas kurang Rp 50.000 (Staf cashier, 4 Maret)',
    'Uang diterima 4 Maret: Rp 56.000 (tadinya Rp 28.000)',
  ]);
  expect(others).toEqual([]);
});

test('whoever updates, or wants messages again, hears nothing of the days before', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const wants = (daily_whatsapp: boolean) =>
    shop.owner.patch('/v1/sales-summary-settings/me', { daily_email: false, daily_whatsapp });
  server.timer.run('2026-03-03T17:00:00.000Z');
  await wants(false);
  server.timer.run('2026-03-04T17:00:00.000Z');
  await sellOn(shop);
  await wants(true);
  for (const day of ['06', '07']) server.timer.run(`2026-03-${day}T17:00:00.000Z`);
  expect(owner.phone()).toEqual([]);
});

test('whoever turns messages off and on again doesn’t read twice what a drawer lacked that evening', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const wants = (daily_whatsapp: boolean) =>
    shop.owner.patch('/v1/sales-summary-settings/me', { daily_email: false, daily_whatsapp });
  const short = { expected_cash: 50_000, counted_cash: 45_000, is_end_of_day: true };
  const { shiftId } = await sellOn(shop);
  shop.db.update(shifts, shiftId, { ...short, closed_at: '2026-03-04T14:01:00.000Z' });
  server.timer.run('2026-03-04T14:02:00.000Z');
  await wants(false);
  server.timer.run('2026-03-04T14:03:00.000Z');
  await wants(true);
  server.timer.run('2026-03-04T17:00:00.000Z');
  expect(owner.phone()).toEqual([expect.stringContaining('Kas kurang Rp 5.000 (Staf cashier)')]);
});

test('while WhatsApp is down it goes by e-mail, or waits', async () => {
  const shop = await server.business();
  const owner = prove(shop.owner.user.account_id!);
  const other = await server.business();
  const waiting = prove(other.owner.user.account_id!, { email: null });
  await sellOn(shop);
  await sellOn(other);
  server.inbox.whatsApp = 'down';
  server.timer.run('2026-03-04T17:00:00.000Z');
  server.inbox.whatsApp = 'send';
  server.timer.run('2026-03-04T18:00:00.000Z');
  expect([owner.phone(), owner.email(), waiting.phone()].map(({ length }) => length)).toEqual([0, 1, 1]);
});

test('owners choose for themselves, and the till promises what will really go out', async () => {
  const shop = await server.business();
  const cashier = await shop.staff('cashier');
  const status = async () => (await cashier.get('/v1/sales-summary-settings/status')).body;
  expect(await status()).toEqual({ live: true, daily_email: false, daily_whatsapp: false });
  const owner = prove(shop.owner.user.account_id!);
  expect(await status()).toEqual({ live: true, daily_email: false, daily_whatsapp: true });

  const mine = '/v1/sales-summary-settings/me';
  const chosen = { daily_email: true, daily_whatsapp: false };
  expect((await shop.owner.patch(mine, { ...chosen, locale: 'zh-CN' })).body).toEqual(chosen);
  expect(await status()).toEqual({ live: true, ...chosen });
  expect((await cashier.get(mine)).body).toEqual({});
  expect((await cashier.patch(mine, chosen)).status).toBe(403);
  await sellOn(shop);
  server.timer.run('2026-03-04T17:00:00.000Z');
  expect([owner.phone(), owner.email()]).toEqual([[], [expect.stringContaining('实收金额')]]);
});
