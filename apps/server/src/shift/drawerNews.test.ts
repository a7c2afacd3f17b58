import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { payments } from '../bills/rows.ts';
import { aCustomer } from '../membership/gym.fixture.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('every till hears at once of cash that moves beside the sales, whatever moved it', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'cashier', 200_000);
  const { owner, outlet } = shop;
  const card = `/v1/customers/${aCustomer(shop.db)}/stored-value`;
  const event = () => ({ client_event_id: randomUUID() });
  let heard = 0;
  const end = server.events.subscribe(({ event, outletId }) => {
    if ('kind' in event && event.kind === 'drawer_changed' && outletId === outlet.id) heard += 1;
  });
  const tells = async (path: string, body: object) => {
    heard = 0;
    const { status } = await owner.post(path, { ...event(), ...body });
    return [status, heard];
  };
  const cash = { method: 'cash', amount: 50_000 };
  const moved = { type: 'pay_in', amount: 5_000, reason: '', actor_user_id: owner.user.id };
  const spent = { category: 'bahan', amount_minor: 3_000, note: 'Gula', payment_source: 'drawer' };
  // Tills add up the sales themselves.
  expect(await tells('/v1/sales', aSale(outlet.id))).toEqual([200, 0]);
  const { order_id, id } = shop.db.first(payments, {})!;
  const correction = { to_method: 'qris', reason: 'Salah tekan' };
  for (const [path, body] of [
    [`${card}/topup`, { outlet_id: outlet.id, payment: cash }],
    [`${card}/cash-out`, { outlet_id: outlet.id, amount_minor: 20_000, reason: 'Pindah' }],
    [`/v1/shifts/${till.shiftId}/till-movements`, moved],
    ['/v1/expenses', { outlet_id: outlet.id, actor_user_id: owner.user.id, ...spent }],
    [`/v1/orders/${order_id}/payments/${id}/method`, correction],
    [`/v1/orders/${order_id}/refund`, { reason: '', amount: 8_000 }],
    [`/v1/shifts/${till.shiftId}/float`, { opening_float: 150_000 }],
  ] as const)
    expect([path, ...(await tells(path, body))]).toEqual([path, 200, 1]);
  // It was refused, so nothing has moved.
  expect(await tells(`/v1/orders/${order_id}/refund`, { reason: '', amount: 900_000 })).toEqual([422, 0]);
  end();
});
