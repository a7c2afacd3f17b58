import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { payments } from '../bills/rows.ts';
import { reservations, serviceBookings } from '../booking/rows.ts';
import { openSalon } from '../booking/salon.fixture.ts';
import { outlets } from '../outlet/outlets.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import { aLine, anOrder } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
const morning = new Date(Date.now() - 5 * 86_400_000).setUTCHours(5, 0, 0, 0);
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: morning });
});
afterEach(() => vi.useRealTimers());

const event = () => ({ client_event_id: randomUUID() });
const later = (days: number) => new Date(Date.now() + days * 86_400_000);

async function openHouse() {
  const salon = await openSalon(server);
  const { db, outlet, owner } = salon.shop;
  db.update(outlets, outlet.id, { modules: ['booking', 'titipan', 'pre_order'] });
  const post = async (path: string, body: object) => {
    vi.setSystemTime(Date.now() + 60_000);
    const answer = await owner.post(path, { ...event(), ...body });
    if (answer.status >= 300) throw new Error(`${path}: ${JSON.stringify(answer.body)}`);
    return answer.body;
  };
  return { ...salon, ...salon.shop, post };
}
type House = Awaited<ReturnType<typeof openHouse>>;

/** The order that stands for the money, and what its guests or customers have paid by now. */
interface Paid {
  id: string;
  paid: () => number;
}

const reserve =
  (isCourt: boolean) =>
  async ({ db, outlet, post }: House, payment: object): Promise<Paid> => {
    const about = { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' } as const;
    const table_id = db.insert(floorTables, about).id;
    if (isCourt) rentOut(db, outlet.id, [table_id]);
    const { id } = await post('/v1/reservations', {
      outlet_id: outlet.id,
      contact_name: 'Ratna',
      party_size: 2,
      reserved_for: later(3).toISOString(),
      table_id,
      ...(isCourt && { hold_minutes: 120 }),
      payment,
    });
    return { id: db.get(reservations, id).dp_order_id!, paid: () => db.get(reservations, id).dp_paid ?? 0 };
  };

const order =
  (kind?: 'dropoff' | 'preorder') =>
  async ({ db, outlet, till, post }: House, payment: object): Promise<Paid> => {
    const block = {
      kind,
      device_id: till.deviceId,
      nota_prefix: 'N',
      nota_letter: 'A',
      nota_seq: 1,
      bags: 1,
      customer_name: 'Budi',
      pay_timing: 'deposit',
      ready_at: later(4).toISOString(),
    };
    const lines = [aLine({ unit_price_minor: 100_000 })];
    const titipan = kind && { titipan: block, fulfillment_type: 'pickup' };
    const { order_id, id = order_id } = await post('/v1/orders', {
      ...anOrder(outlet.id, { lines }),
      ...titipan,
    });
    await post(`/v1/orders/${id}/partial-pay`, payment);
    const paid = () => db.list(payments, { order_id: id }).reduce((sum, { amount }) => sum + amount, 0);
    return { id, paid };
  };

const KINDS: Record<string, (house: House, payment: object) => Promise<Paid>> = {
  appointment: async ({ db, post, bodyFor, smoothing }, payment) => {
    const day = later(3).toISOString().slice(0, 10);
    const { id } = await post('/v1/bookings', bodyFor(`${day} 10:00`, {}, { item_id: smoothing }));
    await post(`/v1/bookings/${id}/pay`, { payment });
    const row = () => db.get(serviceBookings, id);
    return { id: row().dp_order_id!, paid: () => row().dp_paid };
  },
  table: reserve(false),
  court: reserve(true),
  'part of an open bill': order(),
  'drop-off': order('dropoff'),
  preorder: order('preorder'),
};

const whens = ['in the open shift', 'after the count'] as const;
const cases = [
  ...Object.keys(KINDS).flatMap((kind) =>
    whens.flatMap((when) =>
      [8_000, 0].map((came) => [kind, when, came, came && kind === 'preorder' ? 'qris' : 'cash'] as const),
    ),
  ),
  // Nobody had missed it.
  ...[8_000, 0].map((came) => ['preorder', 'after a close that agreed', came, 'manual_transfer'] as const),
];

test.each(cases)(
  'a payment of 80.000 that never came: %s, %s, %i came by %s',
  async (kind, when, came, method) => {
    const house = await openHouse();
    const { db, outlet, owner, till, post } = house;
    const { id, paid } = await KINDS[kind]!(house, { method, amount: 80_000 });
    const cash = method === 'cash' ? came : 0;
    expect(paid()).toBe(80_000);
    const [payment] = db.list(payments, { order_id: id });
    const count = async (shift: string, noncash_counts: Record<string, number> = {}) =>
      post(`/v1/shifts/${shift}/close`, {
        counted_cash: cash,
        noncash_counts,
        carries_others: true,
        closed_by_user_id: owner.user.id,
      });
    const path = `/v1/orders/${id}/payments/${payment!.id}/take-back`;
    let shift = till.shiftId;
    if (when !== 'in the open shift') {
      const found = when === 'after the count' ? came : 80_000;
      await count(shift, method === 'cash' ? {} : { [method]: found });
      vi.setSystemTime(later(1));
      const about = { device_id: till.deviceId, cashier_user_id: owner.user.id, opening_float: cash };
      shift = (await post('/v1/shifts', { outlet_id: outlet.id, ...about })).id;
    }
    await post(path, { received_minor: came });
    expect(paid()).toBe(came);
    expect((await owner.get(`/v1/shifts/${shift}/x-report`)).body.expected_cash).toBe(cash);
    await count(shift);
    // Nothing was earned or lost by it, on any day.
    const today = businessToday(Date.now(), outletClock(outlet));
    const { body: sheet } = await owner.get(`/v1/accounting/balance-sheet?as_of=${today}`);
    expect(sheet).toMatchObject({ net_income: 0, assets_total: came });
  },
);

test('a cashier undoes the part that they have just taken for an open bill alone, and later with a manager', async () => {
  const { db, outlet, till } = await openHouse();
  const { order_id } = (await till.post('/v1/orders', anOrder(outlet.id))).body;
  const take = async () => {
    const part = { ...event(), method: 'cash', amount: 8_000 };
    await till.post(`/v1/orders/${order_id}/partial-pay`, part);
    return `/v1/orders/${order_id}/payments/${part.client_event_id}/take-back`;
  };
  expect((await till.post(await take(), event())).status).toBeLessThan(300);
  expect(db.list(payments, { order_id })).toEqual([]);
  const later = await take();
  vi.setSystemTime(Date.now() + 10 * 60_000);
  expect((await till.post(later, event())).status).toBe(403);
  expect(db.list(payments, { order_id })).toHaveLength(1);
});

test('what was paid before any shift can be taken back, too', async () => {
  const house = await openHouse();
  const { id, paid } = await KINDS['drop-off']!(house, { method: 'cash', amount: 80_000 });
  const [payment] = house.db.list(payments, { order_id: id });
  house.db.update(payments, payment!.id, { shift_id: null });
  await house.post(`/v1/orders/${id}/payments/${payment!.id}/take-back`, {});
  expect(paid()).toBe(0);
});
