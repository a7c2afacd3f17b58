import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { aLine, aSale, openTill } from '../../testing/bills.ts';
import { startTestServer } from '../../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const today = businessToday(Date.now(), outletClock({}));
const path = `/v1/reports/cash-statement?from=${today}&to=${today}`;
const event = () => ({ client_event_id: randomUUID() });

test('a drawer comes to what it should hold, and a count says what is missing', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'cashier', 200_000);
  const lines = [aLine({ unit_price_minor: 100_000 })];
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
  await shop.owner.post(`/v1/orders/${order_id}/refund`, { ...event(), reason: 'Salah', amount: 20_000 });
  const move = (type: string, amount: number) =>
    shop.owner.post(`/v1/shifts/${till.shiftId}/till-movements`, {
      ...event(),
      actor_user_id: shop.owner.user.id,
      type,
      amount,
      reason: 'Kas',
    });
  expect((await move('pay_in', 5_000)).status).toBeLessThan(300);
  await move('pay_out', 15_000);
  await move('drop', 50_000);
  const running = {
    is_open: true,
    opening_float_minor: 200_000,
    cash_sales_minor: 100_000,
    cash_refunds_minor: 20_000,
    pay_ins_minor: 5_000,
    pay_outs_minor: 15_000,
    drops_minor: 50_000,
    expected_close_minor: 220_000,
  };
  const { body } = await shop.owner.get(path);
  expect(body).toMatchObject({ rows: [running], total_expected_minor: 220_000 });
  // Nobody has counted: that is no drawer that agrees.
  expect(body).not.toHaveProperty('total_variance_minor');

  const close = { ...event(), counted_cash: 215_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, close);
  expect((await shop.owner.get(path)).body.rows).toMatchObject([
    { ...running, is_open: false, derived_expected_close_minor: 220_000, variance_minor: -5_000 },
  ]);
});

test('whoever counts blind finds nothing that leads to the cash of a running shift', async () => {
  const shop = await server.business();
  const change = { role: 'cashier', capability: 'report.zreport.view', mode: 'allow' };
  await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  const till = await openTill(shop);
  await till.post('/v1/sales', aSale(shop.outlet.id));
  const { body } = await till.get(path);
  expect(body.rows).toHaveLength(1);
  expect(JSON.stringify(body)).not.toContain('28000');
  const close = { ...event(), counted_cash: 28_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, close);
  expect((await till.get(path)).body).toMatchObject({
    total_expected_minor: 28_000,
    total_variance_minor: 0,
  });
});

test('a cashier sees which drawers are open, and a waiter does not', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'cashier', 100_000);
  const { body } = await till.get('/v1/dashboard/active-shifts');
  expect(body.shifts).toMatchObject([
    { id: till.shiftId, opening_float: 100_000, outlet_name: shop.outlet.name },
  ]);
  expect((await till.get('/v1/dashboard/stats')).body.stats).toEqual({
    items_sellable: 0,
    customers_total: 0,
  });
  const waiter = await shop.staff('waiter');
  expect((await waiter.get('/v1/dashboard/active-shifts')).status).toBe(403);
});
