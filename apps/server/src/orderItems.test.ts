/*
 * Cancels order lines whole, with their components and in part, and looks at who may do it and
 * what is left to pay. Before each test a fresh business with a kitchen display and an open till
 * is put into `shop`, which the helpers read. `openLines` places an order through the API, and the
 * tests then work on the ids that it returns.
 */
import { randomUUID } from 'node:crypto';
import type { Role } from '@meradin/wire/users';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { type OrderItemRow, orderItems } from './bills/rows.ts';
import { outlets } from './outlets.ts';
import { aClose, aLine, anOrder, openTill } from './testing/bills.ts';
import { startTestServer, type TestBusiness } from './testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
  await openTill(shop);
});

/**
 * Callers take the ids apart by position, so they have to come in the order of the lines given.
 */
async function openLines(...lines: ReturnType<typeof aLine>[]): Promise<string[]> {
  const body = anOrder(shop.outlet.id, { lines, kitchen_print_client_mode: 'cashier' });
  return (await shop.owner.post('/v1/orders', body)).body.line_ids;
}
/**
 * Read from the store and not from an answer, so it shows what was really saved.
 */
const stateOf = (id: string) => shop.db.get(orderItems, id).kitchen_state;
const cancel = { client_event_id: '', state: 'cancelled', reason: 'Salah ketik' };

// Role, state of the line beforehand, expected status, and the part of the body that matters. A
// waiter needs approval once a line is served; the kitchen can't cancel even a pending one.
test.each<[Role, OrderItemRow['kitchen_state'], number, object]>([
  ['waiter', 'pending', 200, {}],
  ['waiter', 'served', 422, { error: 'manager_override_required', next_step: { kind: 'approval' } }],
  ['manager', 'served', 200, {}],
  ['kitchen', 'pending', 422, { error: 'capability_denied', next_step: { kind: 'locked' } }],
])('a %s cancels a line that is %s: %i', async (role, state, status, body) => {
  const [id] = await openLines(aLine());
  const person = await shop.staff(role);
  // The kitchen display brings the line into its state first, so that only the cancelling depends
  // on the role.
  await shop.device('kds').patch(`/v1/order-items/${id}/kitchen-state`, { state });
  const path = `/v1/order-items/${id}/kitchen-state`;
  const answer = await person.patch(path, { ...cancel, client_event_id: randomUUID() });
  expect(answer).toMatchObject({ status, body });
  // A refusal must leave the line as it was.
  expect(stateOf(id!)).toBe(status === 200 ? 'cancelled' : state);
});

test('a cancelled line takes its components along and never comes back', async () => {
  const [bundle, drink, other] = await openLines(
    aLine({ local_id: 'b' }),
    aLine({ parent_local_id: 'b', unit_price_minor: 0 }),
    aLine(),
  );
  // Acts on the bundle alone. That the drink follows is due to `parent_local_id`, and the third
  // line shows that others of the order don't.
  const set = (state: string) =>
    shop.owner.patch(`/v1/order-items/${bundle}/kitchen-state`, { client_event_id: randomUUID(), state });
  await set('cancelled');
  expect([bundle, drink, other].map((id) => stateOf(id!))).toEqual(['cancelled', 'cancelled', 'pending']);
  expect(await set('ready')).toMatchObject({ status: 409, body: { error: 'invalid_kitchen_transition' } });
});

test('part of a line is cancelled, and the rest is paid to the rupiah', async () => {
  // Three at 18,000 are 54,000 with 10% tax inside, so 49,091 without it.
  const [id] = await openLines(aLine({ quantity: 3, unit_price_minor: 18_000, line_subtotal: 49_091 }));
  const { order_id } = shop.db.get(orderItems, id!);
  const split = (cancel_qty: number) =>
    shop.owner.post(`/v1/order-items/${id}/split-cancel`, { client_event_id: randomUUID(), cancel_qty });
  // Cancelling all three is no split and is refused, so the line is still whole for the next call.
  expect((await split(3)).status).toBe(422);
  const { body } = await split(1);
  expect(body).toMatchObject({ quantity: '2', kitchen_state: 'pending' });
  // A third of 49,091 is 16,363.67, cut to 16,363. That leaves 32,728 on the line that stays.
  expect(shop.db.get(orderItems, body.cancelled_line_id)).toMatchObject({
    quantity: 1,
    line_subtotal: 16_363,
    kitchen_state: 'cancelled',
  });
  // The till takes the tax out of two coffees at once, and is a rupiah below what is left here.
  const rest = aLine({ quantity: 2, unit_price_minor: 18_000, line_subtotal: 32_727 });
  // 32,727 and 3,273 of tax make 36,000, the price of two. Paying has to succeed although the line
  // holds 32,728.
  const pay = aClose([rest], { tax_total: 3_273 });
  expect((await shop.owner.post(`/v1/orders/${order_id}/close-and-pay`, pay)).status).toBe(200);
  expect((await split(1)).body).toMatchObject({ error: 'order_not_open', next_step: { kind: 'locked' } });
});
