import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const today = businessToday(Date.now(), outletClock({}));

async function aKitchen() {
  const shop = await server.business();
  const till = await openTill(shop);
  const made = (name: string, cost?: number, kind = 'good') => {
    const about = { unit_price_minor: 0, ...(cost && { unit_cost_minor: cost }) };
    const names = { kind, name_localized: { 'id-ID': name }, is_sellable: true };
    const item_id = addItem(shop.db, { ...names, ...about }).id;
    return {
      item_id,
      item_variant_id: shop.db.insert(itemVariants, { item_id, ...about }).id,
      is_open_item: false,
    };
  };
  const read = async (path: string) => (await shop.owner.get(`/v1/${path}from=${today}&to=${today}`)).body;
  return { shop, till, made, read };
}

test('a bundle is one row with what its parts cost, also after one of them came back', async () => {
  const { shop, till, made, read } = await aKitchen();
  const [rice, tea, bundle] = [
    made('Nasi', 8_000),
    made('Teh', 1_000),
    made('Paket hemat', undefined, 'bundle'),
  ];
  const lines = [
    aLine({ ...bundle, local_id: 'bundle', quantity: 2, unit_price_minor: 22_000 }),
    ...[rice, tea].map((part) =>
      aLine({ ...part, parent_local_id: 'bundle', quantity: 2, unit_price_minor: 0 }),
    ),
    aLine({ ...rice, unit_price_minor: 20_000 }),
  ];
  const { body } = await till.post('/v1/sales', aSale(shop.outlet.id, { lines }));
  const rows = async () =>
    (await read('reports/item-margin?')).rows.map(
      ({ name, revenue_minor, gross_profit_minor, cogs_status }: Record<string, unknown>) => [
        name,
        revenue_minor,
        gross_profit_minor,
        cogs_status,
      ],
    );
  expect(await rows()).toEqual([
    ['Paket hemat', 44_000, 26_000, 'estimated'],
    ['Nasi', 20_000, 12_000, 'estimated'],
  ]);
  const { uncosted, gross_profit } = await read('accounting/pl?');
  expect([uncosted.count, gross_profit]).toEqual([0, 38_000]);

  const [sold] = shop.db.list(orderItems, { order_id: body.order_id, item_id: bundle!.item_id });
  const asked = { client_event_id: randomUUID(), reason: 'Salah pesanan', reason_code: 'wrong_item' };
  const refund = { ...asked, lines: [{ order_item_id: sold!.id, quantity: '1' }] };
  expect((await shop.owner.post(`/v1/orders/${body.order_id}/refund`, refund)).status).toBe(200);
  expect(await rows()).toEqual([
    ['Paket hemat', 22_000, 13_000, 'estimated'],
    ['Nasi', 20_000, 12_000, 'estimated'],
  ]);
  expect((await read('accounting/pl?')).gross_profit).toBe(25_000);
});

test('a bill that is taken back after a part of it had come back returns only the rest', async () => {
  const { shop, till, made } = await aKitchen();
  const lines = [
    aLine({ ...made('Nasi', 8_000), quantity: 3, unit_price_minor: 20_000 }),
    aLine({ ...made('Teh', 1_000), unit_price_minor: 18_000 }),
  ];
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
  const yesterday = addDays(today, -1);
  shop.db.update(orders, order_id, { closed_at: `${yesterday}T05:00:00.000Z` });
  const takeBack = (how: string, more: object) =>
    shop.owner.post(`/v1/orders/${order_id}/${how}`, {
      client_event_id: randomUUID(),
      reason: 'Salah',
      ...more,
    });
  const [line] = shop.db.list(orderItems, { order_id, quantity: 3 });
  const one = { lines: [{ order_item_id: line!.id, quantity: '1' }], reason_code: 'wrong_item' };
  expect((await takeBack('refund', one)).status).toBe(200);
  expect((await takeBack('void', {})).status).toBe(200);
  const read = async (path: string) =>
    (await shop.owner.get(`/v1/reports/${path}?from=${yesterday}&to=${today}`)).body;
  const nothing = { revenue_minor: 0, cogs_minor: 0, estimated_cogs_minor: 0 };
  const rows = (await read('item-margin')).rows as { name: string }[];
  expect(rows.sort((a, b) => a.name.localeCompare(b.name))).toMatchObject([
    { ...nothing, name: 'Nasi', qty_sold: 3, qty_refunded: 3 },
    { ...nothing, name: 'Teh', qty_sold: 1, qty_refunded: 1 },
  ]);
  expect((await read('sales')).summary.items_sold).toBe(0);
});

test('a bill whose money and goods had come back before it is taken back counts the same by item and in all', async () => {
  const { shop, till, made } = await aKitchen();
  const lines = [aLine({ ...made('Nasi', 8_000), unit_price_minor: 30_000 })];
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
  const yesterday = addDays(today, -1);
  shop.db.update(orders, order_id, { closed_at: `${yesterday}T05:00:00.000Z` });
  const { id: order_item_id } = shop.db.first(orderItems, { order_id })!;
  const goods = { lines: [{ order_item_id, quantity: '1' }], reason_code: 'wrong_item' };
  for (const [how, more] of [
    ['refund', { amount: 3_000 }],
    ['refund', goods],
    ['void', {}],
  ] as const) {
    const body = { client_event_id: randomUUID(), reason: 'Salah', ...more };
    expect((await shop.owner.post(`/v1/orders/${order_id}/${how}`, body)).status).toBe(200);
  }
  const { summary, top_items } = (await shop.owner.get(`/v1/reports/sales?from=${yesterday}&to=${today}`))
    .body;
  expect(top_items[0].net_minor).toBe(summary.net_sales_minor);
});

test('what was sold before anybody knew its cost costs what is said of it later', async () => {
  const { shop, till, made, read } = await aKitchen();
  const milk = made('Susu');
  const lines = [aLine({ ...milk, quantity: 10, unit_price_minor: 20_000 })];
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines }));
  const profit = async () => {
    const { rows } = await read('reports/item-margin?');
    return [rows[0].cogs_status, rows[0].gross_profit_minor];
  };
  expect(await profit()).toEqual(['uncosted', 200_000]);
  await shop.owner.patch(`/v1/variants/${milk.item_variant_id}`, { unit_cost_minor: 15_000 });
  expect(await profit()).toEqual(['estimated', 50_000]);
});
