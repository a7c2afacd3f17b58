import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('stock is counted, added to and thrown away, each once, by whoever may', async () => {
  const shop = await server.business();
  const { item } = (
    await shop.owner.post('/v1/items', {
      name_localized: { 'id-ID': 'Donat' },
      kind: 'menu_item',
      unit_price_minor: 8_000,
    })
  ).body;
  const about = { outlet_id: shop.outlet.id, item_variant_id: item.sole_variant_id };
  const move = (body: object, client = shop.owner) =>
    client.post('/v1/inventory/movements', { client_event_id: randomUUID(), ...about, ...body });
  const level = async () => {
    const { body } = await shop.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet.id}`);
    return [body.levels[0].quantity, body.levels[0].never_counted];
  };
  expect(await level()).toEqual(['0', true]);
  expect((await move({ movement_type: 'count_correction', count_to: '12' })).body).toEqual({ delta: '12' });

  const once = { client_event_id: randomUUID(), movement_type: 'waste', quantity: '-2.5' };
  await move(once);
  await move(once);
  await move({ movement_type: 'adjustment_in', quantity: '6' });
  expect(await level()).toEqual(['15.5', false]);

  const cashier = await shop.staff('cashier');
  const tried = await move({ movement_type: 'adjustment_out', quantity: '-1' }, cashier);
  expect([tried.status, tried.body.error]).toEqual([403, 'manager_override_required']);
  expect((await move({ movement_type: 'adjustment_in' })).status).toBe(400);
  expect(await level()).toEqual(['15.5', false]);
});
