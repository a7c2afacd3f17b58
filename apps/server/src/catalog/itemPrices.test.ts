import { afterAll, beforeEach, expect, test } from 'vitest';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let id = '';
let size = '';
beforeEach(async () => {
  shop = await server.business();
  const item = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 10_000 };
  const made = (await shop.owner.post('/v1/items', item)).body.item;
  [id, size] = [made.id, made.sole_variant_id];
});

const read = async () => (await shop.owner.get(`/v1/items/${id}`)).body.item;
const history = async () =>
  (await shop.owner.get(`/v1/items/${id}/audit`)).body.entries.map(
    ({ field, about, from, to, user_name }: Record<string, string>) => [field, about, from, to, user_name],
  );

test('a price of a channel takes the place of the one before, and the history names both', async () => {
  const price = (price_minor: number) =>
    shop.owner.post(`/v1/items/${id}/channel-prices`, { channel: 'takeaway', mode: 'fixed', price_minor });
  await price(7_000);
  await price(6_000);
  expect((await read()).channel_prices).toMatchObject([{ price_minor: 6_000 }]);
  const who = shop.owner.user.display_name;
  expect((await history()).slice(0, 2)).toEqual([
    ['channel_price', { channel: 'takeaway' }, 7_000, 6_000, who],
    ['channel_price', { channel: 'takeaway' }, null, 7_000, who],
  ]);
  const percent = { channel: 'gofood', mode: 'markup_pct', markup_pct: 'abc' };
  expect((await shop.owner.post(`/v1/items/${id}/channel-prices`, percent)).status).toBe(400);

  // Whoever sells at today's price gives no discount.
  const till = await openTill(shop, 'cashier');
  const tea = aLine({ item_id: id, is_open_item: false, unit_price_minor: 6_000 });
  await shop.owner.patch('/v1/tenant', {
    manual_discount_limit_pct: 1,
    client_event_id: crypto.randomUUID(),
  });
  expect((await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [tea] }))).status).toBe(200);
});

test('a planned price applies by itself, once, in the name of who planned it', async () => {
  const path = `/v1/items/${id}/scheduled-prices`;
  const at = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
  const plan = (new_unit_price_minor: number, hours: number) =>
    shop.owner.post(path, { new_unit_price_minor, effective_at: at(hours) });
  expect((await plan(28_000, -1)).body.error).toBe('planned_price_past');
  await plan(29_000, 3);
  await plan(28_000, 2);
  const dropped = (await plan(1, 4)).body;
  await shop.owner.post(`/v1/scheduled-prices/${dropped.id}/cancel`);

  server.timer.run(at(1));
  expect((await read()).unit_price_minor).toBe(10_000);
  // The server was off when both fell due.
  server.timer.run(at(5));
  server.timer.run(at(6));
  expect(await read()).toMatchObject({ unit_price_minor: 29_000, variants: [{ unit_price_minor: 29_000 }] });
  expect(
    (await history())
      .slice(0, 2)
      .map(([, , , to]: unknown[]) => to)
      .sort(),
  ).toEqual([28_000, 29_000]);
  expect((await shop.owner.get(path)).body.scheduled_prices).toEqual([]);
});

test('every till hears of the planned price of one of several sizes', async () => {
  const large = { name_localized: { 'id-ID': 'Besar' }, unit_price_minor: 12_000 };
  const made = (await shop.owner.post(`/v1/items/${id}/variants`, large)).body;
  const effective_at = new Date(Date.now() + 3_600_000).toISOString();
  const plan = { item_variant_id: made.id, new_unit_price_minor: 15_000, effective_at };
  expect((await shop.owner.post(`/v1/items/${id}/scheduled-prices`, plan)).status).toBe(200);
  const { cursor } = (await shop.owner.get('/v1/items')).body;

  server.timer.run(new Date(Date.now() + 7_200_000).toISOString());
  const since = `/v1/items?changed_since=${encodeURIComponent(cursor)}`;
  const [told] = (await shop.owner.get(since)).body.items;
  expect(told?.variants.map((each: { unit_price_minor: number }) => each.unit_price_minor)).toEqual([
    10_000, 15_000,
  ]);
});

test('prices for several belong to a size of the item, one for each quantity', async () => {
  const tier = (more: object) =>
    shop.owner.post(`/v1/items/${id}/qty-price-tiers`, {
      item_variant_id: size,
      min_qty: 5,
      unit_price_minor: 9_000,
      ...more,
    });
  await tier({});
  await tier({ channel: 'takeaway', unit_price_minor: 8_000 });
  const ten = (await tier({ min_qty: 10, unit_price_minor: 7_000 })).body;
  await shop.owner.patch(`/v1/qty-price-tiers/${ten.id}`, { min_qty: 5 });
  expect((await read()).qty_price_tiers).toHaveLength(2);
  const other = { name_localized: { 'id-ID': 'Kopi' }, kind: 'menu_item', unit_price_minor: 1 };
  const { sole_variant_id } = (await shop.owner.post('/v1/items', other)).body.item;
  expect((await tier({ item_variant_id: sole_variant_id })).body.error).toBe('size_unknown');
});
