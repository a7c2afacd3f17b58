import { randomUUID } from 'node:crypto';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { afterAll, expect, test } from 'vitest';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { customers } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('knows a customer by any way of writing the number', async () => {
  const shop = await server.business();
  const add = (name: string, phone?: string) =>
    shop.owner.post('/v1/customers', { client_event_id: randomUUID(), name, phone });
  const { body: ani } = await add('Ani', '0812-3456-7890');
  expect(ani.phone).toBe('+6281234567890');
  expect(await add('Bu Ani', '+62 812 3456 7890')).toMatchObject({
    status: 409,
    body: { customer_id: ani.id },
  });
  expect((await add('Budi', '12')).body.error).toBe('invalid_phone');
  await add('Budi');
  await add('Citra');

  const search = async (q: string) =>
    (await shop.owner.get(`/v1/customers?limit=2&q=${encodeURIComponent(q)}`)).body.customers.map(
      ({ name }: { name: string }) => name,
    );
  expect([await search('0812 34'), await search('bud')]).toEqual([['Ani'], ['Budi']]);
});

test('whoever was here last is found first, and debtors by what they owe', async () => {
  const shop = await server.business();
  const [ani, budi] = ['Ani', 'Budi', 'Citra'].map((name, at) =>
    shop.db.insert(customers, {
      name,
      tier: 'reguler',
      loyalty_points: 0,
      notes: '',
      created_at: `2026-01-0${3 - at}T03:00:00.000Z`,
    }),
  );
  const till = await openTill(shop);
  const sell = (customerId: string, method: string, more = {}) =>
    till.post(
      '/v1/sales',
      aSale(shop.outlet.id, { customer_id: customerId, payment: { method, amount: 28_000 }, ...more }),
    );
  await sell(ani!.id, 'tab', { bon: { customer_id: ani!.id } });
  await sell(budi!.id, 'cash');
  const search = async (query: string) =>
    (await shop.owner.get(`/v1/customers?${query}`)).body.customers.map(
      ({ name, open_debt_amount_minor }: ListedCustomer) => [name, open_debt_amount_minor],
    );
  expect([await search('limit=2'), await search('debt=true')]).toEqual([
    [
      ['Budi', 0],
      ['Ani', 28_000],
    ],
    [['Ani', 28_000]],
  ]);
});

test('a member keeps what isn’t changed, and nobody gets the number of another one', async () => {
  const shop = await server.business();
  const add = async (name: string, phone: string) =>
    (await shop.owner.post('/v1/customers', { client_event_id: randomUUID(), name, phone })).body;
  const [ani, budi] = [await add('Ani', '0812-3456-7890'), await add('Budi', '0812-3456-7891')];
  const change = (body: object) => shop.owner.patch(`/v1/customers/${budi.id}`, body);
  expect(await change({ phone: '+62 812 3456 7890' })).toMatchObject({
    status: 409,
    body: { customer_id: ani.id },
  });
  expect((await change({ email: 'budi@rumah' })).body.error).toBe('email_malformed');
  expect((await change({ phone: budi.phone, email: ' budi@rumah.id ', tier: 'VIP' })).body).toMatchObject({
    name: 'Budi',
    email: 'budi@rumah.id',
    tier: 'VIP',
    notes: '',
  });
});
