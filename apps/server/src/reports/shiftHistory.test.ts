import { randomUUID } from 'node:crypto';
import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { shifts } from '../shift/shiftRows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('tells how each shift ended, on the day on which it began', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'cashier', 100_000);
  const clock = outletClock(shop.outlet);
  const today = businessToday(Date.now(), clock);
  const yesterday = addDays(today, -1);
  const ask = async (from: string, to = from, who = shop.owner) =>
    await who.get(`/v1/reports/shifts?from=${from}&to=${to}`);

  await till.post('/v1/sales', aSale(shop.outlet.id));
  await till.post('/v1/sales', aSale(shop.outlet.id, { payment: { method: 'qris', amount: 28_000 } }));
  expect((await ask(today)).body.rows).toEqual([]);
  await till.post(`/v1/shifts/${till.shiftId}/close`, {
    client_event_id: randomUUID(),
    counted_cash: 126_000,
    closed_by_user_id: till.user.id,
    notes: 'Salah kembalian',
  });
  // It went on past midnight, and past the end of its day.
  const lastMinute = new Date(businessDayStart(today, clock).getTime() - 60_000).toISOString();
  shop.db.update(shifts, till.shiftId, { opened_at: lastMinute });

  expect((await ask(today)).body.rows).toEqual([]);
  expect((await ask(yesterday, today)).body.rows).toMatchObject([
    {
      shift_id: till.shiftId,
      business_date: yesterday,
      cashier_display_name: till.user.display_name,
      total_sales_minor: 56_000,
      received_minor: 56_000,
      expected_cash_minor: 128_000,
      counted_cash_minor: 126_000,
      variance_minor: -2_000,
      auto_closed: false,
      notes: 'Salah kembalian',
    },
  ]);
  expect((await ask(yesterday, today, till)).status).toBe(403);
});

test('each tax of a shift stands under its name, less what went back of it', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const sell = async (taxes_by_code: Record<string, number>) => {
    const tax_total = Object.values(taxes_by_code).reduce((sum, tax) => sum + tax, 0);
    const sale = aSale(shop.outlet.id, { queued: true, tax_total, taxes_by_code });
    return (await till.outbox.post('/v1/sales', sale)).body.order_id;
  };
  await sell({ PB1: 2_000, PPN: 1_000 });
  const back = { client_event_id: randomUUID(), reason: 'Salah', amount: 29_100 };
  await shop.owner.post(`/v1/orders/${await sell({ PPN: 1_100 })}/refund`, back);
  await till.post(`/v1/shifts/${till.shiftId}/close`, {
    client_event_id: randomUUID(),
    counted_cash: 31_000,
    closed_by_user_id: till.user.id,
  });
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const { body } = await shop.owner.get(`/v1/reports/shifts?from=${today}&to=${today}`);
  expect(body.rows).toMatchObject([{ taxes_minor: 3_000, tax_by_code: { PB1: 2_000, PPN: 1_000 } }]);
});
