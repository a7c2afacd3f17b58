import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { payments } from '../bills/rows.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { titipanStates } from '../titipan/rows.ts';
import { preorderFigures } from './preorderFigures.ts';
import { cash, DAY_MS, openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a deposit counts on the day it came, on the day it was used, and as held in between', async () => {
  const { act, db, deposit, order, outlet, owner } = await openShop(server);
  const today = businessToday(Date.now(), outletClock(outlet));
  const yesterday = addDays(today, -1);
  const on = (day: string) => preorderFigures(db, outlet, day, day);
  const paid = async (amount: number) => {
    const { order_id } = await order({ dp_agreed_minor: amount });
    await deposit(order_id, amount);
    return order_id;
  };
  const fetched = await paid(67_500);
  const gone = await paid(40_000);
  await paid(30_000);
  for (const { id } of db.list(payments, { order_id: fetched }))
    db.update(payments, id, { processed_at: new Date(Date.now() - DAY_MS).toISOString() });
  expect(on(yesterday)).toMatchObject({
    ...{ received_count: 1, received_minor: 67_500, applied_minor: 0 },
    held: { count: 3, amount_minor: 137_500 },
    to_return: { count: 0, amount_minor: 0 },
  });

  await act(fetched, 'lines-ready', { goods_ready_qty: 3 });
  expect((await act(fetched, 'collect', cash(67_500))).status).toBe(200);
  db.update(titipanStates, gone, { unavailable_at: new Date().toISOString() });
  expect(on(today)).toMatchObject({
    ...{ received_count: 2, received_minor: 70_000, applied_count: 1, applied_minor: 67_500 },
    held: { count: 2, amount_minor: 70_000 },
    to_return: { count: 1, amount_minor: 40_000 },
  });
  // Too much was paid for what has been fetched.
  db.update(titipanStates, fetched, { overpaid_kept_minor: 5_000, owes_back: true });
  expect((await owner.get('/v1/dashboard/attention')).body.preorder_returns).toEqual([
    { outlet_id: outlet.id, outlet_name: outlet.name, count: 2, amount_minor: 45_000 },
  ]);
});
