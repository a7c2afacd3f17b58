import { randomUUID } from 'node:crypto';
import type { Reductions } from '@meradin/wire/bills/reductions';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { recordAudit } from '../../core/audit.ts';
import { allTables, fieldsNaming } from '../../core/store/table.ts';
import { customers } from '../../customers/rows.ts';
import { floorTables } from '../../tables/tables.ts';
import { aClose, aLine, anOrder, openTill } from '../../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../../testing/startTestServer.ts';
import { WHEN_JOINED } from './belongings.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop);
});

const open = async (price: number, more: Parameters<typeof anOrder>[1] = {}): Promise<string> =>
  (
    await till.post(
      '/v1/orders',
      anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: price })], ...more }),
    )
  ).body.order_id;
const join = (target: string, source: string) =>
  till.post(`/v1/orders/${target}/absorb`, { client_event_id: randomUUID(), source_order_id: source });
const bill = async (id: string) => (await till.get(`/v1/orders/${id}`)).body;
const reduce = (id: string, discount: Reductions['discount'], discount_approval_id?: string) =>
  shop.owner.patch(`/v1/orders/${id}/reductions`, {
    client_event_id: randomUUID(),
    promotions: [],
    discount,
    discount_approval_id,
  });

test('what was promised to either of two tables holds for the bill of both', async () => {
  const member = shop.db.insert(customers, { name: 'Sari' } as never);
  const [one, other] = [await open(100_000), await open(50_000, { customer_id: member.id })];
  await reduce(one, { amount: 10_000, reason: 'Diskon 10%', rule: { kind: 'percent', value: '10' } });
  await reduce(other, { amount: 4_000, reason: 'Terlalu lama' });
  // A till of the version before has begun to divide it.
  await till.post(`/v1/orders/${other}/split-lock`, {
    bill_discount: 4_000,
    manual_discount_reason: 'Terlalu lama',
  });
  expect((await join(one, other)).status).toBe(204);
  expect(await bill(one)).toMatchObject({
    manual_discount_gross_minor: 14_000,
    manual_discount_reason: 'Terlalu lama',
    customer_id: member.id,
    customer_name: 'Sari',
  });
});

test('guests of one table are counted once, whoever has made a bill for them', async () => {
  const [t1, t2] = ['1', '2'].map(
    (code) => shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code } as never).id,
  );
  const first = await open(10_000, { table_id: t1, guest_count: 20 });
  await join(first, await open(10_000, { table_id: t1, guest_count: 20 }));
  expect(await bill(first)).toMatchObject({ guest_count: 20 });
  await join(first, await open(10_000, { table_id: t2, guest_count: 4 }));
  expect(await bill(first)).toMatchObject({ guest_count: 24 });
});

test('what a manager agreed to for one table needs nobody once it is joined to another', async () => {
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 10 });
  const [one, other] = [await open(100_000), await open(100_000)];
  const { user } = await shop.staff('manager');
  const ask = { user_id: user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const pin = await till.post('/v1/auth/manager-override', {
    ...ask,
    capability: 'sales.discount.over_threshold',
  });
  const agreed = await till.post('/v1/discount-approvals', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    override_token: pin.body.token,
    amount: 40_000,
    base: 100_000,
  });
  await reduce(one, { amount: 40_000, reason: 'Tunggu lama' }, agreed.body.discount_approval_id);
  await reduce(other, { amount: 10_000, reason: 'Langganan' });
  await join(other, one);
  const { discount_approval } = await bill(other);
  const pay = (discount_total: number) => {
    const { discount_approval_id } = discount_approval;
    const off = {
      discount_total,
      manual_discount_amount: discount_total,
      discount_approval: { discount_approval_id },
    };
    const lines = [100_000, 100_000].map((unit_price_minor) => aLine({ unit_price_minor }));
    return till.post(`/v1/orders/${other}/close-and-pay`, aClose(lines, off));
  };
  expect((await pay(60_000)).body.error).toBe('discount_limit_exceeded');
  expect((await pay(50_000)).body.status).toBe('closed');
});

test('who cancelled what, and who agreed, is known of a table that has joined others since', async () => {
  const [one, other] = [await open(10_000), await open(20_000)];
  const about = { event_type: 'line_cancelled', payload_summary: 'Salah catat' } as const;
  recordAudit(shop.db, { ...about, order_id: one });
  const events = async (id: string) => (await till.get(`/v1/orders/${id}/audit`)).body.events;
  const before = await events(one);
  expect(before).toMatchObject([about]);
  await join(other, one);
  expect(await events(other)).toEqual(before);
});

test('every record that names a bill says what becomes of it when the bill joins another', () => {
  const named = allTables().flatMap((table) =>
    fieldsNaming('orders', table).map((field) => `${table.name}.${field}`),
  );
  expect(Object.keys(WHEN_JOINED).sort()).toEqual(named.sort());
});
