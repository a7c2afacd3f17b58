import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { customers } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

async function someoneWhoOwes() {
  const shop = await server.business();
  const till = await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  await till.post(
    '/v1/sales',
    aSale(shop.outlet.id, {
      customer_id: id,
      payment: { method: 'tab', amount: 28_000 },
      bon: { customer_id: id },
    }),
  );
  const owed = async () => (await till.get(`/v1/customers/${id}/debts`)).body;
  const pay = async (amount: number, method = 'cash', client_event_id = randomUUID()) =>
    till.post(`/v1/debts/${(await owed()).debts[0].id}/payments`, {
      client_event_id,
      outlet_id: shop.outlet.id,
      payment: { method, amount },
    });
  const report = async () => (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
  return { shop, till, owed, pay, report };
}

test('an old debt is paid in parts: money for the drawer, and no second sale', async () => {
  const { till, owed, pay, report } = await someoneWhoOwes();
  const before = await report();
  const eventId = randomUUID();
  const paid = await pay(20_000, 'cash', eventId);
  expect(paid.body.outstanding_minor).toBe(8_000);
  expect((await pay(20_000, 'cash', eventId)).body).toEqual(paid.body);
  expect(await owed()).toMatchObject({
    open_total_amount_minor: 8_000,
    open_count: 1,
    debts: [{ paid_minor: 20_000 }],
  });
  const after = await report();
  expect(after.net_sales).toBe(before.net_sales);
  expect(after.expected_cash - before.expected_cash).toBe(20_000);

  const tooMuch = await pay(8_001);
  expect([tooMuch.status, tooMuch.body]).toMatchObject([
    422,
    { error: 'debt_overpaid', outstanding_minor: 8_000 },
  ]);
  expect((await pay(8_000, 'tab')).body.error).toBe('payment_method_off');
  const receipt = await till.get(`/v1/orders/${paid.body.settlement_order_id}/receipt`);
  // Else the paper says “Bawa pulang”.
  expect(receipt.body.fulfillment_type).toBeUndefined();
  expect(receipt.body).toMatchObject({
    grand_total: 20_000,
    lines: [{ name: expect.stringMatching(/^Bayar utang \d+$/) }],
    payments: [{ method: 'cash', amount: 20_000 }],
  });
  // A copy of the sale says that some of its debt is paid.
  const sale = (await owed()).debts[0].source_order_id;
  const { body: copy } = await till.get(`/v1/orders/${sale}/receipt`);
  expect(copy.debt_payments).toMatchObject([{ amount: 20_000 }]);
});

test('who takes a settlement back makes the debt open again', async () => {
  const { shop, owed, pay } = await someoneWhoOwes();
  const since = async () => (await shop.owner.get('/v1/customers')).body.customers[0].open_debt_since;
  const [{ created_at }] = (await owed()).debts;
  expect(await since()).toBe(created_at);
  const { body } = await pay(28_000);
  expect(await since()).toBeUndefined();
  expect(
    (
      await shop.owner.post(`/v1/orders/${body.settlement_order_id}/void`, {
        client_event_id: randomUUID(),
        reason: 'Salah',
      })
    ).status,
  ).toBe(200);
  expect((await owed()).open_total_amount_minor).toBe(28_000);
  expect(shop.db.get(orders, body.settlement_order_id).status).toBe('voided');
});

test('who has returned the goods gets the money for them once, and owes nothing', async () => {
  const { shop, owed, pay, report } = await someoneWhoOwes();
  const before = (await report()).expected_cash;
  const [debt] = (await owed()).debts;
  const { settlement_order_id: settlement } = (await pay(28_000)).body;
  const takeBack = (order: string, how: 'void' | 'refund') =>
    shop.owner.post(`/v1/orders/${order}/${how}`, {
      client_event_id: randomUUID(),
      reason: 'Salah',
      ...(how === 'refund' && { amount: 28_000 }),
    });
  // That would leave the debt paid.
  expect((await takeBack(settlement, 'refund')).body.error).toBe('refund_nothing_to_return');
  expect((await takeBack(debt.source_order_id, 'refund')).status).toBe(200);
  expect((await takeBack(settlement, 'void')).body.error).toBe('refund_nothing_to_return');
  expect([(await report()).expected_cash, (await owed()).open_count]).toEqual([before, 0]);
});
