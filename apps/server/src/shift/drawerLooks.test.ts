import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { allTables } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { countedClose } from '../reports/countedClose.ts';
import { aLine, aSale } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { drawerLooks } from './drawerLooks.ts';
import { shifts } from './shiftRows.ts';

const server = await startTestServer();
afterAll(() => server.close());

const HOUR = 3_600_000;
const morning = new Date(Date.now() - 9 * 24 * HOUR).setUTCHours(3, 0, 0, 0);
const hours = { opens_at: '08:00', closes_at: '22:00', utc_offset_min: 420 };

let shop: TestBusiness;
let device_id: string;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: morning });
  shop = await server.business({ outlet: hours });
  device_id = shop.device().deviceId;
});
afterEach(() => vi.useRealTimers());

const send = async (path: string, body: object, by: Pick<TestBusiness['owner'], 'post'> = shop.owner) => {
  vi.setSystemTime(Date.now() + 60_000);
  const answer = await by.post(path, { client_event_id: randomUUID(), ...body });
  expect([path, answer.status, answer.body]).toEqual([path, 200, answer.body]);
  return answer.body;
};
const open = async (outlet_id: string, opening_float: number, more: object = {}): Promise<string> => {
  const by = { device_id, cashier_user_id: shop.owner.user.id };
  return (await send('/v1/shifts', { outlet_id, ...by, opening_float, ...more })).id;
};
const sale = (outlet_id: string, amount: number, more: object = {}) =>
  aSale(outlet_id, {
    lines: [aLine({ unit_price_minor: amount })],
    payment: { method: 'cash', amount },
    ...more,
  });
const count = (shift: string, counted_cash: number) =>
  send(`/v1/shifts/${shift}/close`, { counted_cash, closed_by_user_id: shop.owner.user.id });
const beginDay = (day: number) => {
  vi.setSystemTime(morning + day * 24 * HOUR);
  server.timer.run(new Date().toISOString());
};
/** Drawer, safe, what the owner has brought in, differences. */
const books = async () => {
  const today = businessToday(Date.now(), outletClock(hours));
  const { accounts } = (await shop.owner.get(`/v1/accounting/trial-balance?as_of=${today}`)).body;
  return Object.fromEntries(
    accounts.flatMap(({ code, debit, credit }: { code: string; debit: number; credit: number }) =>
      debit === credit ? [] : [[code, debit - credit]],
    ),
  );
};

test('the first float of a later outlet comes from the safe, also where it had a nought too many', async () => {
  const { id: first, ...about } = shop.outlet;
  const shift = await open(first, 500_000);
  await send('/v1/sales', sale(first, 100_000_000, { payment: { method: 'qris', amount: 100_000_000 } }));
  await count(shift, 500_000);
  const other = shop.db.insert(outlets, { ...about, name: 'Bekasi' }).id;
  beginDay(1);
  await open(other, 5_000_000);
  await send('/v1/sales', sale(other, 10_000));
  beginDay(2);
  await count(await open(other, 510_000, { rest: 'there', is_typed: true }), 510_000);
  expect(await books()).toEqual({
    11001: 1_010_000,
    11002: 99_500_000,
    31001: -500_000,
    41001: -100_010_000,
  });
});

test('a first count with a nought too many, and gone on with, was never there', async () => {
  const { id } = shop.outlet;
  const shift = await open(id, 500_000);
  await send('/v1/sales', sale(id, 10_000));
  await count(shift, 5_100_000);
  beginDay(1);
  await count(await open(id, 5_100_000), 510_000);
  expect(await books()).toEqual({ 11001: 510_000, 31001: -500_000, 41001: -10_000 });
});

test('two shifts side by side at one drawer, each of them counted, leave no difference, nor does “Ringkasan” name one', async () => {
  const { id } = shop.outlet;
  const shift = await open(id, 100_000);
  await send('/v1/sales', sale(id, 28_000));
  const at = (minutes: number) => new Date(morning + minutes * 60_000).toISOString();
  vi.setSystemTime(at(7));
  await send('/v1/sales', sale(id, 30_000));
  // Another till has had one of its own meanwhile, without a connection.
  vi.setSystemTime(at(10));
  const cashier = await shop.staff('cashier');
  const other = { device_id: shop.device().deviceId, cashier_user_id: cashier.user.id };
  const times = { client_created_at: at(3), ends_at: at(9) };
  const begun = { outlet_id: id, ...other, opening_float: 128_000, ...times };
  const beside = (await send('/v1/shifts', begun, cashier.outbox)).id;
  const queued = { queued: true, device_id: other.device_id, client_created_at: at(5) };
  await send('/v1/sales', sale(id, 56_000, queued), cashier.outbox);
  const counted = { counted_cash: 214_000, closed_by_user_id: cashier.user.id };
  const ended = { client_created_at: at(9), client_closed_at: at(9) };
  await send(`/v1/shifts/${beside}/close`, { ...counted, ...ended }, cashier.outbox);
  await count(shift, 214_000);
  expect(await books()).toEqual({ 11001: 214_000, 31001: -100_000, 41001: -114_000 });
  const closes = shop.db.list(shifts).flatMap((each) => countedClose(shop.db, shop.outlet, each));
  expect(closes.map(({ variance_minor }) => variance_minor)).toEqual([0, 0]);
});

const HOME = ['goes on with its drawer', 'sells no more', 'joins the shop with its drawer'] as const;
/** What it had sold, and when: before the shop was counted, or after. */
const SOLD = [
  [594_000, 90],
  [594_000, 150],
  [100_000, 90],
  [100_000, 150],
] as const;
test.each(HOME.flatMap((home) => SOLD.map(([sold, minute]) => [home, sold, minute] as const)))(
  'a stall that comes home after the shop was counted, and %s, leaves no difference: %i, sold in minute %i',
  async (home, sold, minute) => {
    const { id: outlet_id } = shop.outlet;
    const at = (minutes: number) => new Date(morning + minutes * 60_000).toISOString();
    const shift = await open(outlet_id, 500_000);
    vi.setSystemTime(at(120));
    await count(shift, 500_000);
    vi.setSystemTime(at(240));
    const cashier = await shop.staff('cashier');
    const stall = { device_id: shop.device().deviceId, cashier_user_id: cashier.user.id };
    const begun = { outlet_id, ...stall, opening_float: 200_000, client_created_at: at(60) };
    expect((await send('/v1/shifts', begun, cashier.outbox)).id).toBe(shift);
    let drawer = home === 'goes on with its drawer' ? 200_000 + sold : 500_000;
    const rest = drawer > 500_000 ? 'there' : 'taken';
    const next = await open(outlet_id, drawer, { rest, ...(drawer !== 500_000 && stall) });
    if (home === 'joins the shop with its drawer') {
      await send(`/v1/shifts/${next}/join`, { ...stall, opening_float: 200_000 + sold });
      drawer += 200_000 + sold;
    }
    const queued = { queued: true, device_id: stall.device_id, client_created_at: at(minute) };
    await send('/v1/sales', sale(outlet_id, sold, queued), cashier.outbox);
    expect(await count(next, drawer)).toMatchObject({ variance: 0 });
    expect(await books()).toMatchObject({ 11001: drawer, 41001: -sold });
    const looks = drawerLooks(shop.db, { outlets: [shop.outlet], from: '2000-01-01', to: '2100-01-01' });
    expect(looks.filter(({ difference }) => difference !== 0)).toEqual([]);
  },
);

test('what a stall sold while the shop’s next shift ran lies in the float with which it joins that', async () => {
  const { id: outlet_id } = shop.outlet;
  const at = (minutes: number) => new Date(morning + minutes * 60_000).toISOString();
  const shift = await open(outlet_id, 500_000);
  vi.setSystemTime(at(120));
  await count(shift, 500_000);
  const next = await open(outlet_id, 500_000);
  vi.setSystemTime(at(240));
  const cashier = await shop.staff('cashier');
  const stall = { device_id: shop.device().deviceId, cashier_user_id: cashier.user.id };
  const begun = { outlet_id, ...stall, opening_float: 200_000, client_created_at: at(60) };
  await send('/v1/shifts', begun, cashier.outbox);
  for (const [sold, minute] of [
    [594_000, 90],
    [100_000, 150],
  ] as const) {
    const queued = { queued: true, device_id: stall.device_id, client_created_at: at(minute) };
    await send('/v1/sales', sale(outlet_id, sold, queued), cashier.outbox);
  }
  await send(`/v1/shifts/${next}/join`, { ...stall, opening_float: 894_000 });
  await send('/v1/sales', sale(outlet_id, 6_000, { device_id: stall.device_id }), cashier);
  expect(await count(next, 1_400_000)).toMatchObject({ variance: 0 });
  expect(await books()).toMatchObject({ 11001: 1_400_000, 41001: -700_000 });
  const looks = drawerLooks(shop.db, { outlets: [shop.outlet], from: '2000-01-01', to: '2100-01-01' });
  expect(looks.filter(({ difference }) => difference !== 0)).toEqual([]);
});

test('the books read of whatever can move cash', () => {
  /** They say something about a shift, or about money that `payments` has moved. */
  const others = ['audit_events', 'mistaken_payments', 'refunds'];
  const select = vi.spyOn(shop.db, 'select');
  drawerLooks(shop.db, { outlets: [shop.outlet], from: '2026-01-01', to: '2026-01-02' });
  const read = select.mock.calls.join(' ');
  const named = allTables().filter(({ columns }) => columns.some(({ name }) => name === 'shift_id'));
  const unread = named.flatMap(({ name }) => (new RegExp(`\\b${name}\\b`).test(read) ? [] : name));
  expect(unread.sort()).toEqual(others);
});
