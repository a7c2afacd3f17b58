import { randomUUID } from 'node:crypto';
import { tempOutAt } from '@meradin/domain/catalog/tempOut';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { items } from './itemRows.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let itemId: string;
beforeAll(async () => {
  shop = await server.business();
  const item = {
    name_localized: { 'id-ID': 'Nasi' },
    kind: 'menu_item',
    unit_price_minor: 1,
    is_sellable: true,
  };
  itemId = shop.db.insert(items, item).id;
});

const listed = async () => (await shop.owner.get('/v1/items')).body.items[0];

test('what is sold out in one outlet comes back when its next day begins, and is sold in the others', async () => {
  shop.db.update(outlets, shop.outlet.id, { utc_offset_min: 480, day_end_cutoff_time: '04:00' });
  const path = `/v1/items/${itemId}/temp-out`;
  const { body } = await shop.owner.post(path, { outlet_id: shop.outlet.id, reason: ' Habis ' });
  const hours = (Date.parse(body.temp_out_until) - Date.now()) / 3_600_000;
  expect(body).toEqual({
    temp_out_until: expect.stringMatching(/T20:00:00.000Z$/),
    temp_out_reason: 'Habis',
  });
  expect([hours > 0, hours <= 24]).toEqual([true, true]);
  const here = shop.outlet.id;
  const there = shop.db.insert(outlets, { ...shop.outlet, id: undefined, name: 'Cabang' }).id;
  const outAt = async (outlet: string) => tempOutAt(await listed(), outlet).temp_out_until;
  expect([await outAt(here), await outAt(there)]).toEqual([body.temp_out_until, undefined]);
  const sellAgainAt = (outlet: string) =>
    shop.owner.delete(`${path}?client_event_id=${randomUUID()}&outlet_id=${outlet}`);
  await sellAgainAt(there);
  expect(await outAt(here)).toBe(body.temp_out_until);
  await sellAgainAt(here);
  expect(await outAt(here)).toBeUndefined();
  expect((await (await shop.staff('cashier')).post(path, {})).status).toBe(403);
});

test('going back on sale a second time leaves a newer mark alone', async () => {
  const path = `/v1/items/${itemId}/temp-out`;
  const restore = `${path}?client_event_id=${randomUUID()}`;
  await shop.owner.post(path, {});
  await shop.owner.delete(restore);
  await shop.owner.post(path, {});
  await shop.owner.delete(restore);
  expect(await listed()).toHaveProperty('temp_out_until');
  await shop.owner.delete(`${path}?client_event_id=${randomUUID()}`);
});

test('a schedule that is taken off leaves no trace', async () => {
  const set = (schedule: boolean[][] | null) =>
    shop.owner.patch(`/v1/items/${itemId}/availability-schedule`, { schedule });
  const mornings = Array.from({ length: 7 }, () => Array.from({ length: 8 }, (_, slot) => slot < 2));
  await set(mornings);
  // Half a week would stop all other sales.
  expect((await set([[true, false]])).status).toBe(400);
  expect((await listed()).availability_schedule).toEqual(mornings);
  await set(null);
  expect(await listed()).not.toHaveProperty('availability_schedule');
});

test('periods come and go', async () => {
  const period = {
    label: 'Lebaran',
    starts_at: '2026-03-20T00:00:00+08:00',
    ends_at: '2026-03-26T00:00:00+08:00',
  };
  const add = (body: object) => shop.owner.post(`/v1/items/${itemId}/availability-periods`, body);
  const { body: made } = await add(period);
  expect((await add({ ...period, ends_at: period.starts_at })).body.error).toBe('period_invalid');
  expect((await add({ ...period, starts_at: 'abc' })).body.error).toBe('period_invalid');
  expect(await listed()).toMatchObject({ availability_periods: [period] });
  const listPeriods = async () =>
    (await shop.owner.get(`/v1/items/${itemId}/availability-periods`)).body.periods;
  expect(await listPeriods()).toEqual([made]);
  await shop.owner.delete(`/v1/availability-periods/${made.id}`);
  expect(await listPeriods()).toEqual([]);
  expect(await listed()).not.toHaveProperty('availability_periods');
});
