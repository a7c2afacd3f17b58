import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';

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
  expect([await search('0812 34'), await search('bud'), await search('')]).toEqual([
    ['Ani'],
    ['Budi'],
    ['Ani', 'Budi'],
  ]);
});
