import { afterAll, expect, test } from 'vitest';
import { aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const tomorrow = () => new Date(Date.now() + 86_400_000).toISOString();

/** Sold at 22.000, to take away at 20.000, and at 24.000 from tomorrow on. */
async function openBakery(more: object = {}) {
  const shop = await server.business();
  const item = { name_localized: { 'id-ID': 'Brownies' }, kind: 'menu_item', unit_price_minor: 22_000 };
  const { id } = (await shop.owner.post('/v1/items', { ...item, ...more })).body.item;
  const path = `/v1/items/${id}`;
  const takeaway = { channel: 'takeaway', mode: 'fixed', price_minor: 20_000 };
  await shop.owner.post(`${path}/channel-prices`, takeaway);
  const effective_at = tomorrow();
  await shop.owner.post(`${path}/scheduled-prices`, { new_unit_price_minor: 24_000, effective_at });
  const read = async () => (await shop.owner.get(path)).body.item;
  return { shop, id, path, read, effective_at };
}

test('prices by the piece end with the piece, once the person knows it', async () => {
  const { shop, path, read, effective_at } = await openBakery({ unit_cost_minor: 9_000 });
  const byGram = { kind: 'weight', weight_unit_label: 'gram', unit_price_minor: 220 };
  expect((await shop.owner.patch(path, byGram)).body).toMatchObject({
    error: 'kind_change_ends_prices',
    prices: [
      { channel: 'takeaway', price_minor: 20_000 },
      { effective_at, price_minor: 24_000 },
    ],
  });
  expect(await read()).toMatchObject({ kind: 'menu_item', unit_price_minor: 22_000 });

  expect((await shop.owner.patch(path, { ...byGram, ends_prices: true })).status).toBe(200);
  server.timer.run(new Date(Date.parse(effective_at) + 60_000).toISOString());
  const sold = await read();
  expect(sold).toMatchObject({ kind: 'weight', unit_price_minor: 220, channel_prices: [] });
  // What a piece had cost, too.
  expect([sold.unit_cost_minor, sold.variants[0].unit_cost_minor]).toEqual([undefined, undefined]);
});

test('between kilograms and grams the other prices go on', async () => {
  const byKilo = { kind: 'weight', weight_unit_label: 'kg', unit_cost_minor: 12_000 };
  const { shop, path, read, effective_at } = await openBakery({
    ...byKilo,
    unit_cost_micros: 12_000_000_000,
  });
  await shop.owner.patch(path, { unit_cost_minor: 15_000 });
  await shop.owner.patch(path, { weight_unit_label: 'gram', unit_price_minor: 22 });
  const byGram = { unit_price_minor: 22, unit_cost_minor: 15 };
  expect(await read()).toMatchObject({
    ...byGram,
    channel_prices: [{ price_minor: 20 }],
    variants: [byGram],
  });
  server.timer.run(new Date(Date.parse(effective_at) + 60_000).toISOString());
  expect((await read()).unit_price_minor).toBe(24);
});

test('what a table has ordered in pieces stays pieces', async () => {
  const { shop, id, path } = await openBakery();
  const till = await openTill(shop);
  const piece = aLine({ item_id: id, is_open_item: false, quantity: 2, unit_price_minor: 22_000 });
  const order = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [piece] }))).body;
  const change = { kind: 'weight', unit_price_minor: 220, ends_prices: true };
  await shop.owner.patch(path, change);
  const { lines } = (await till.get(`/v1/orders/${order.order_id}`)).body;
  expect(lines).toMatchObject([{ quantity: '2', unit_price: 22_000, weight_unit_label: '' }]);
});
