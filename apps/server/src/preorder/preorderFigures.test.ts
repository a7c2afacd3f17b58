import { afterAll, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';
import { type TitipanStateRow, titipanStates } from '../titipan/rows.ts';
import { openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('the owner hears how much customers get back: for goods that can’t be had, and where they paid too much', async () => {
  const { db, deposit, order, outlet, owner } = await openShop(server);
  const paid = async (amount: number, then: Partial<TitipanStateRow>) => {
    const { order_id } = await order({ dp_agreed_minor: amount });
    await deposit(order_id, amount);
    db.update(titipanStates, order_id, then);
  };
  await paid(30_000, {});
  await paid(40_000, { unavailable_at: new Date().toISOString() });
  await paid(67_500, { status: 'collected', overpaid_kept_minor: 5_000, owes_back: true });
  expect((await owner.get('/v1/dashboard/attention')).body.preorder_returns).toEqual([
    { outlet_id: outlet.id, outlet_name: outlet.name, count: 2, amount_minor: 45_000 },
  ]);
});
