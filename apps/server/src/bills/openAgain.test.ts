import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { orders } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop);
});

const event = () => ({ client_event_id: randomUUID() });
const giveUp = (id: string) => shop.owner.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Tamu pergi' });
const [tea, rice] = [aLine({ unit_price_minor: 10_000 }), aLine({ unit_price_minor: 40_000 })];

/** Two teas and a rice. */
async function openBill() {
  const lines = [{ ...tea, quantity: 2, line_subtotal: 20_000, line_total: 20_000 }, rice];
  const { order_id, line_ids } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  return { id: order_id as string, teas: line_ids[0] as string, rice: line_ids[1] as string };
}

test.each(['before', 'after'])(
  'what guests cancelled without a connection is no debt of theirs, heard %s their given-up bill was paid for in part',
  async (when) => {
    const bill = await openBill();
    await giveUp(bill.id);
    const cancel = async () => {
      const why = { ...event(), reason: 'Habis' };
      const one = { ...why, cancel_qty: 1 };
      expect((await till.outbox.post(`/v1/order-items/${bill.teas}/split-cancel`, one)).status).toBe(200);
    };
    if (when === 'before') await cancel();
    const split = { ...event(), parent_id: bill.id, lines: [{ order_item_id: bill.rice, units: 1 }] };
    const part = aClose([rice], { split, queued: true });
    await till.outbox.post(`/v1/orders/${randomUUID()}/close-and-pay`, part);
    if (when === 'after') await cancel();
    const rest = await till.outbox.post(
      `/v1/orders/${bill.id}/close-and-pay`,
      aClose([tea], { queued: true }),
    );
    expect(rest.body).toMatchObject({ status: 'closed', grand_total: 10_000 });
    expect(rest.body.due_minor).toBeUndefined();
    expect(shop.db.list(orders, { status: ['open', 'partial_paid'] })).toEqual([]);
  },
);

test('who agreed to the discount of a bill did so for the money that came after it was given up', async () => {
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 10 });
  const manager = await shop.staff('manager');
  const capability = 'sales.discount.over_threshold';
  const ask = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234', capability };
  const override_token = (await till.post('/v1/auth/manager-override', ask)).body.token;
  const off = { outlet_id: shop.outlet.id, amount: 30_000, base: 60_000 };
  const agreed = await till.post('/v1/discount-approvals', { ...event(), ...off, override_token });
  const { discount_approval_id } = agreed.body;

  const { id } = await openBill();
  const discount = { amount: 30_000, reason: 'Lama' };
  const reductions = { ...event(), promotions: [], discount, discount_approval_id };
  await till.patch(`/v1/orders/${id}/reductions`, reductions);
  await till.post(`/v1/orders/${id}/notes`, { ...event(), body: 'Alergi kacang' });
  await giveUp(id);
  const paid = aClose([tea, tea, rice], {
    queued: true,
    discount_total: 30_000,
    manual_discount_reason: 'Lama',
    discount_approval: { discount_approval_id },
  });
  const { order_id, status } = (await till.outbox.post(`/v1/orders/${id}/close-and-pay`, paid)).body;
  expect(status).toBe('closed');
  expect(shop.db.list(auditEvents, { event_type: 'discount_over_limit', order_id })).toMatchObject([
    { approver_user_id: manager.user.id, is_unproven: false },
  ]);
  expect((await till.get(`/v1/orders/${order_id}/notes`)).body.notes).toMatchObject([
    { body: 'Alergi kacang' },
  ]);
});
