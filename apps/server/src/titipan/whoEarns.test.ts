/*
 * Follows who is credited with work on titipan orders, and what that pays, from taking in through
 * starting, editing, collecting and cancelling. Orders are taken in at a till over HTTP; the tests
 * then read stored lines, owed commission and stock to see the effect. A last test covers naming
 * the seller of goods afterwards.
 */
import type { BillLine } from '@meradin/wire/bills/bills';
import type { LinePerson } from '@meradin/wire/bills/serviceLine';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { addItem } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { openBarber } from '../service/barber.fixture.ts';
import { commissionSettings } from '../service/commissionRows.ts';
import { someGoods } from '../stock/goods.fixture.ts';
import { aLine, anOrder } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event } from './laundry.fixture.ts';

/**
 * One server serves the whole run, while the shop is opened anew before each test, so commission
 * and stock don't carry over.
 */
const server = await startTestServer();
afterAll(() => server.close());

let barber: Awaited<ReturnType<typeof openBarber>>;
beforeEach(async () => {
  barber = await openBarber(server);
  barber.shop.db.update(outlets, barber.shop.outlet.id, { modules: ['titipan'] });
});

/**
 * Takes an order in and gives back its id. The lines can name their own staff; workers are those
 * proposed for the whole order and are left out when not given.
 */
async function takeIn(lines: readonly BillLine[], workers?: LinePerson[]) {
  const { till, shop } = barber;
  const titipan = {
    device_id: till.deviceId,
    nota_letter: 'A',
    nota_seq: 1,
    customer_name: 'Bu Wati',
    customer_phone: '',
    bags: 1,
    ready_at: new Date(Date.now() + 3_600_000).toISOString(),
    pay_timing: 'pickup',
    ...(workers && { workers }),
  };
  const about = { vertical: 'service', fulfillment_type: 'pickup', customer_name: 'Bu Wati', titipan };
  const { body } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines, ...about } as object));
  return body.order_id as string;
}
/**
 * Each call gets a new event() so that it counts as a separate press. Fields in body win over it.
 */
const act = (id: string, action: string, body: object) =>
  barber.till.post(`/v1/titipan/${id}/${action}`, { ...event(), ...body });

test('whoever works on a set earns by it once, and a bottle in it stays on the shelf until it is fetched', async () => {
  const { shop, line, people, owed } = barber;
  const wax = someGoods(shop, 5);
  const set = {
    name_localized: { 'id-ID': 'Paket Kilap' },
    kind: 'bundle',
    revenue_class: 'service',
  } as const;
  const { id: item_id } = addItem(shop.db, { ...set, is_sellable: true, unit_price_minor: 100_000 });
  // Makes a line part of the set by pointing at its local id. At a price of 0 the parts add
  // nothing, so the set's 100,000 is all there is to earn by. The undefined flag overrides what
  // the line helper puts there.
  const isPart = { parent_local_id: 'set', unit_price_minor: 0, is_open_item: undefined };
  const lines = (who: string) => [
    aLine({
      item_id,
      is_open_item: undefined,
      unit_price_minor: 100_000,
      local_id: 'set',
      staff: people(who),
    }),
    line('Potong dewasa', 0, '', isPart),
    aLine({ item_id: wax.item.id, item_variant_id: wax.id, ...isPart }),
  ];
  const id = await takeIn(lines('Budi Hartono'));
  // Someone other than the person named on the set starts the work and takes the credit: half of
  // 100,000 is owed, once. The bottle still counts at the start, and 5 become 4 on collecting.
  await act(id, 'status', { to: 'started', people: people('Andi') });
  expect(Number(wax.left())).toBe(5);
  expect((await act(id, 'collect', cash(100_000))).status).toBe(200);
  expect([await owed(), Number(wax.left())]).toEqual([{ Andi: 50_000 }, 4]);

  // Work added by an edit without naming anybody goes to the person already on the order.
  // Cancelling with no fee must leave both commission and stock as the first order left them.
  const cancelled = await takeIn(lines('Andi'));
  const added = [{ item_id: line('Smoothing', 0, '').item_id }];
  await barber.manager.post(`/v1/titipan/${cancelled}/edit`, { ...event(), reason: 'Tambahan', added });
  const [last] = shop.db.list(orderItems, { order_id: cancelled }).slice(-1);
  expect(last).toMatchObject({ name: 'Smoothing', staff: people('Andi') });
  await act(cancelled, 'status', { to: 'started' });
  await barber.manager.post(`/v1/titipan/${cancelled}/cancel`, { ...event(), reason: 'Batal', fee_minor: 0 });
  expect([await owed(), Number(wax.left())]).toEqual([{ Andi: 50_000 }, 4]);
});

test.each([
  [
    'whoever was proposed leaves the others their work',
    'Andi',
    ['Budi Setiawan', 'Andi', 'Budi Hartono', 'Andi'],
  ],
  [
    'whoever takes it over has all work',
    'Budi Hartono',
    ['Budi Setiawan', 'Budi Hartono', 'Budi Hartono', 'Budi Hartono'],
  ],
])('a charger stays its seller’s: %s', async (_, starts, staff) => {
  const { shop, line, people } = barber;
  const lines = [
    line('Pomade', 85_000, 'Budi Setiawan'),
    line('Potong dewasa', 50_000, 'Andi'),
    line('Smoothing', 350_000, 'Budi Hartono'),
    line('Potong + keramas', 65_000, ''),
  ];
  // The same person is proposed in both cases, so the difference comes from who starts. If that is
  // the proposed one, only the line without a name is filled; if it is another, the services go to
  // them. The goods keep their seller both times.
  const id = await takeIn(lines, people('Andi'));
  await act(id, 'status', { to: 'started', people: people(starts) });
  const done = shop.db.list(orderItems, { order_id: id });
  expect(done.map((each) => each.staff?.map(({ name }) => name).join())).toEqual(staff);
});

test('who sold goods can still be said where somebody earns by them, but not of parts that were built in', async () => {
  const { shop, till, manager, idOf, line, sell, owed } = barber;
  const pomade = () => line('Pomade', 85_000, '');
  const named = async () => {
    const { body } = await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`);
    return body.orders[0].lines.map(({ staff }: { staff?: object[] }) => staff);
  };
  // Goods on a titipan order give no staff field at all, which tells the till that there is nobody
  // to name.
  await act(await takeIn([pomade()]), 'collect', cash(85_000));
  expect(await named()).toEqual([undefined]);

  const { order_id } = await sell([pomade(), line('Panggilan ke rumah', 50_000, '')]);
  // An empty list means that a seller can still be named, a missing one that it can't. Naming one
  // for 85,000 of goods then brings 8,500, a tenth.
  expect(await named()).toEqual([[], undefined]);
  const [sold] = shop.db.list(orderItems, { order_id });
  const staff = [{ staff_id: idOf('Andi'), kind: 'utama' }];
  await manager.post(`/v1/orders/${order_id}/lines/${sold!.id}/staff`, { ...event(), staff });
  expect([await owed(), await named()]).toMatchObject([{ Andi: 8_500 }, [[{ name: 'Andi' }], undefined]]);

  // Once goods earn nothing, a new sale of the same goods no longer offers to name a seller.
  shop.db.update(commissionSettings, shop.db.first(commissionSettings, {})!.id, { goods_kind: 'none' });
  await sell([pomade()]);
  expect(await named()).toEqual([undefined]);
});
