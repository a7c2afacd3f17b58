import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { supplierInvoices } from '../stock/supplierInvoices.ts';
import { suppliers } from '../stock/suppliers.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const today = businessToday(Date.now(), outletClock({}));

test('debts stand by the age of their bills, and those of nobody apart', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const budi = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' };
  const { id: customer_id } = shop.db.insert(customers, budi);
  const owe = async (daysAgo: number) => {
    const about = { customer_id, payment: { method: 'tab', amount: 28_000 }, bon: { customer_id } };
    const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, about))).body;
    shop.db.update(orders, order_id, { closed_at: `${addDays(today, -daysAgo)}T05:00:00.000Z` });
  };
  for (const daysAgo of [0, 30, 31, 91]) await owe(daysAgo);
  await owe(1);
  const nameless = shop.db.list(debts).at(-1)!;
  shop.db.remove(debts, nameless.id);

  const read = async (path: string) => (await shop.owner.get(path)).body;
  expect(await read(`/v1/customers/debts/aging?as_of=${today}`)).toMatchObject({
    rows: [{ customer_name: 'Budi', oldest_on: addDays(today, -91), bucket_0_30_minor: 56_000 }],
    total_31_60_minor: 28_000,
    total_61_90_minor: 0,
    total_90_plus_minor: 28_000,
    total_outstanding_minor: 112_000,
  });
  expect(await read(`/v1/customers/debts/aging?as_of=${addDays(today, -40)}`)).toMatchObject({
    total_31_60_minor: 28_000,
    total_outstanding_minor: 28_000,
  });
  expect((await read('/v1/customers/debts/unlinked')).orders).toMatchObject([
    { id: nameless.source_order_id, amount_minor: 28_000 },
  ]);
});

test('what suppliers wait for longest stands first', async () => {
  const shop = await server.business();
  const bill = (name: string, daysOld: number, { paid_minor = 0, time = '05:00' } = {}) =>
    shop.db.insert(supplierInvoices, {
      outlet_id: shop.outlet.id,
      supplier_id: shop.db.insert(suppliers, { name }).id,
      invoice_number: randomUUID(),
      status: 'open',
      total_minor: 100_000,
      paid_minor,
      due_date: addDays(today, 30 - daysOld),
      created_at: `${addDays(today, -daysOld)}T${time}:00.000Z`,
    });
  // Late in the evening in London, and the next morning here.
  bill('Plastik Jaya', 31, { time: '22:00' });
  bill('Sumber Susu', 45, { paid_minor: 40_000 });
  const { body } = await shop.owner.get(`/v1/purchasing/payables/aging?as_of=${today}`);
  expect(body.buckets).toMatchObject([
    { supplier_name: 'Sumber Susu', bucket_31_60_minor: 60_000 },
    { supplier_name: 'Plastik Jaya', bucket_0_30_minor: 100_000 },
  ]);
  expect(body.total_unpaid_minor).toBe(160_000);
  const then = await shop.owner.get(`/v1/purchasing/payables/aging?as_of=${addDays(today, -35)}`);
  expect(then.body.buckets).toMatchObject([{ supplier_name: 'Sumber Susu', bucket_0_30_minor: 60_000 }]);
});
