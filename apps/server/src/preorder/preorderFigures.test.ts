/*
 * Checks the money figures that preorders leave behind: the owner's dashboard of sums to return,
 * the shift's x-report and the daily cash statement. The tests share one server, open a shop on
 * it, and drive orders through deposit, collection, refund or void before reading a report. What
 * they guard is that one payment isn't counted under two headings.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';
import { type TitipanStateRow, titipanStates } from '../titipan/rows.ts';
import { cash, openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('the owner hears how much customers get back: for goods that can’t be had, and where they paid too much', async () => {
  const { db, deposit, order, outlet, owner } = await openShop(server);
  // Takes a real deposit, then writes the state straight into the row, which spares the test the
  // routes that lead there.
  const paid = async (amount: number, then: Partial<TitipanStateRow>) => {
    const { order_id } = await order({ dp_agreed_minor: amount });
    await deposit(order_id, amount);
    db.update(titipanStates, order_id, then);
  };
  // Nothing is wrong with this order, so its 30,000 must stay out of the sum: 40,000 + 5,000 =
  // 45,000, from two orders.
  await paid(30_000, {});
  await paid(40_000, { unavailable_at: new Date().toISOString() });
  await paid(67_500, { status: 'collected', overpaid_kept_minor: 5_000, owes_back: true });
  expect((await owner.get('/v1/dashboard/attention')).body.preorder_returns).toEqual([
    { outlet_id: outlet.id, outlet_name: outlet.name, count: 2, amount_minor: 45_000 },
  ]);
});

test('a deposit that was spent goes back as a refund, and isn’t handed back once more', async () => {
  const { deposit, order, act, owner, till, outlet } = await openShop(server);
  const { order_id } = await order();
  await deposit(order_id, 135_000);
  // The deposit covers the whole price, so nothing is left to pay at collection.
  expect((await act(order_id, 'collect', cash(0))).status).toBe(200);
  const event = { client_event_id: 'back', reason: 'Berlubang' };
  // The sale stands and only part of it is returned, so this belongs to refunds and the deposit
  // remains applied in full.
  expect((await owner.post(`/v1/orders/${order_id}/refund`, { ...event, amount: 45_000 })).status).toBe(200);
  const { body } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  expect(body).toMatchObject({
    refund_amount: 45_000,
    preorder_deposits: { applied_minor: 135_000, handed_back_count: 0, handed_back_minor: 0 },
  });
  // Reckoned by the outlet's clock, as the server's own date may differ from the shop's business
  // day.
  const day = businessToday(Date.now(), outletClock(outlet));
  const { rows } = (await owner.get(`/v1/reports/cash-statement?from=${day}&to=${day}`)).body;
  expect(rows).toMatchObject([{ cash_refunds_minor: 45_000, dp_returned_cash_minor: 0 }]);
});

test('of a sale that never was, the shift’s report says that its deposit went back, and not the rest', async () => {
  const { deposit, order, act, owner, till } = await openShop(server);
  const { order_id } = await order();
  await deposit(order_id, 50_000);
  // 50,000 paid ahead and 85,000 now make up the price of 135,000. After the void only the first
  // part may show as a deposit handed back.
  expect((await act(order_id, 'collect', cash(85_000))).status).toBe(200);
  const wrong = { client_event_id: 'wrong', reason: 'Salah pesanan' };
  expect((await owner.post(`/v1/orders/${order_id}/void`, wrong)).status).toBe(200);
  const { body } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  expect(body).toMatchObject({
    expected_cash: 300_000,
    preorder_deposits: { received_minor: 50_000, applied_minor: 0, handed_back_minor: 50_000 },
  });
});
