import { afterAll, expect, test } from 'vitest';
import { orders, payments } from '../bills/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

async function openShop() {
  const shop = await server.business();
  const till = await openTill(shop);
  const sell = async (unit_price_minor: number, weeksAgo = 0, outlet_id = shop.outlet.id) => {
    const sale = aSale(shop.outlet.id, { lines: [aLine({ unit_price_minor })] });
    const { order_id } = (await till.post('/v1/sales', sale)).body;
    const at = new Date(Date.now() - weeksAgo * 7 * 86_400_000).toISOString();
    shop.db.update(orders, order_id, { closed_at: at, outlet_id });
    for (const { id } of shop.db.list(payments, { order_id })) {
      shop.db.update(payments, id, { processed_at: at });
    }
  };
  const read = async () => {
    const { days } = (await shop.owner.get('/v1/reports/sales-forecast?horizon_days=2')).body;
    return days.map(({ expected_minor }: { expected_minor: number }) => expected_minor);
  };
  return { shop, sell, read };
}

test('a day will be like the middle one of its weekday, and never less than what has come in', async () => {
  const { sell, read } = await openShop();
  await sell(100_000, 1);
  await sell(900_000, 2);
  expect(await read()).toEqual([]);
  await sell(140_000, 3);
  await sell(50_000);
  // Nothing is known about tomorrow.
  expect(await read()).toEqual([140_000]);
  await sell(120_000, 4);
  expect(await read()).toEqual([130_000]);
  await sell(100_000);
  expect(await read()).toEqual([150_000]);
});

test('three weeks after a second outlet has opened, all together expect what each of them does', async () => {
  const { shop, sell, read } = await openShop();
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  for (const weeksAgo of [1, 2, 3, 4, 5, 6, 7]) await sell(100_000, weeksAgo);
  for (const weeksAgo of [1, 2]) await sell(40_000, weeksAgo, depok);
  expect(await read()).toEqual([100_000]);
  await sell(40_000, 3, depok);
  expect(await read()).toEqual([140_000]);
});

test('an outlet that has been closed for most of these weeks is expected to take in nothing', async () => {
  const { shop, sell, read } = await openShop();
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  for (const weeksAgo of [1, 2, 3, 4, 5, 6, 7]) await sell(100_000, weeksAgo);
  for (const weeksAgo of [5, 6, 7]) await sell(40_000, weeksAgo, depok);
  expect(await read()).toEqual([100_000]);
});
