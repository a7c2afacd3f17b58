import { afterAll, expect, test } from 'vitest';
import { orders, payments } from '../bills/rows.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a day will be like the middle one of its weekday, and never less than what has come in', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const sell = async (unit_price_minor: number, weeksAgo = 0) => {
    const sale = aSale(shop.outlet.id, { lines: [aLine({ unit_price_minor })] });
    const { order_id } = (await till.post('/v1/sales', sale)).body;
    const at = new Date(Date.now() - weeksAgo * 7 * 86_400_000).toISOString();
    shop.db.update(orders, order_id, { closed_at: at });
    for (const { id } of shop.db.list(payments, { order_id })) {
      shop.db.update(payments, id, { processed_at: at });
    }
  };
  const read = async () => {
    const { days } = (await shop.owner.get('/v1/reports/sales-forecast?horizon_days=2')).body;
    return days.map(({ expected_minor }: { expected_minor: number }) => expected_minor);
  };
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
