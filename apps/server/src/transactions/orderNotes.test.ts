import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { customPaymentMethods } from '../payment/paymentMethods.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a paid order keeps what people wrote and did about it, the latest first', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id))).body;
  const path = `/v1/orders/${order_id}`;
  const note = { client_event_id: randomUUID(), body: 'Dompet tertinggal' };
  await till.post(`${path}/notes`, note);
  await till.post(`${path}/notes`, note);
  await shop.owner.post(`${path}/notes`, { client_event_id: randomUUID(), body: 'Sudah diambil' });
  expect((await till.get(`${path}/notes`)).body.notes).toMatchObject([
    { body: 'Sudah diambil', author_user_id: shop.owner.user.id },
    { body: 'Dompet tertinggal', author_user_id: till.user.id, author_name: till.user.display_name },
  ]);

  const [payment] = (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body.orders[0].payments;
  const own = shop.db.insert(customPaymentMethods, {
    outlet_id: shop.outlet.id,
    name: 'Kupon kantor',
    rail_method: 'qris_static',
    enabled: true,
  });
  await shop.owner.post(`${path}/payments/${payment.id}/method`, {
    client_event_id: randomUUID(),
    to_method: 'qris_static',
    to_custom_method_id: own.id,
    reason: 'Salah pencet',
  });
  await shop.owner.post(`${path}/refund`, {
    client_event_id: randomUUID(),
    reason: 'Kopinya tumpah',
    amount: 8_000,
  });
  expect((await till.get(`${path}/audit`)).body.events).toMatchObject([
    { event_type: 'refund', payload_summary: 'Kopinya tumpah' },
    {
      event_type: 'payment_method_corrected',
      payload_summary: 'Salah pencet',
      from_method: 'cash',
      to_name: 'Kupon kantor',
      amount_minor: 28_000,
    },
  ]);
});
