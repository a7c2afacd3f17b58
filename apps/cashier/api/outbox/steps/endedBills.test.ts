import { expect, test } from 'vitest';
import { orderItems, orders, payments } from '../../../../server/src/bills/rows';
import { customers } from '../../../../server/src/customers/rows';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { openShop } from '../shop.fixture';

const server = await startTillServer();

/** A bill with one round that two tills know; `elsewhere` is the other one. */
async function twoTills() {
  const shop = await openShop(server);
  const till = await shop.startTill();
  const opened = shop.aBill();
  await till.enqueue(opened);
  await till.drain();
  const { id } = shop.bills()[0]!;
  const elsewhere = await shop.staff('manager');
  const event = () => ({ client_event_id: crypto.randomUUID() });
  const seen = { rounds: [opened.clientEventId], paid_minor: 0 };
  const voided = {
    kind: 'voidOrder' as const,
    ...shop.written(),
    orderId: id,
    reason: 'Tamu pergi',
    actorUserId: shop.cashierId,
    managerOverrideUserId: elsewhere.user.id,
    authoredOffline: true,
    seen,
  };
  const order = () => shop.db.get(orders, id);
  return { shop, till, id, elsewhere, event, voided, seen, order };
}

const paid = { subtotal: 10_000, grand_total: 10_000, payment: { method: 'cash', amount: 10_000 } };
const nothing = {
  tax_total: 0,
  discount_total: 0,
  service_charge_total: 0,
  tip_amount: 0,
  rounding_adjustment: 0,
};
const line = { item_id: '', is_open_item: true, open_name: 'Steik', quantity: 1, unit_price_minor: 150_000 };
const steak = { lines: [{ ...line, line_subtotal: 150_000, line_total: 150_000 }] };

test.each([
  ['closed', 'close-and-pay', { ...paid, ...nothing }],
  ['partial_paid', 'partial-pay', { method: 'cash', amount: 4_000 }],
  ['open', 'lines', steak],
] as const)(
  'a bill that went on to be %s isn’t cancelled by a till that comes back',
  async (status, action, body) => {
    const { shop, till, id, elsewhere, event, voided, seen, order } = await twoTills();
    const done = await elsewhere.post(`/v1/orders/${id}/${action}`, { ...event(), ...body });
    expect(done.status).toBe(200);
    await till.enqueue(voided);
    await till.drain();
    expect(order().status).toBe(status);
    expect(till.loadLists().quarantine).toMatchObject([
      { lastError: expect.stringMatching(/\[bill_went_on\]$/) },
    ]);

    // Nor with the shift, whose count holds all the same.
    const shiftId = shop.db.first(shifts, {})!.id;
    const count = {
      countedCash: 0,
      closedByUserId: shop.cashierId,
      managerOverrideUserId: elsewhere.user.id,
    };
    const close = { ...shop.written(), shiftId, ...count, voidTabIds: [id], seenTabs: { [id]: seen } };
    await till.enqueue({ kind: 'closeShift', ...close });
    await till.drain();
    expect([order().status, shop.db.get(shifts, shiftId).counted_cash]).toEqual([status, 0]);
  },
);

test('money for a bill that another till has cancelled is a sale of what stood on it', async () => {
  const { shop, till, id, elsewhere, event, order } = await twoTills();
  const cancelled = await elsewhere.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Tamu pergi' });
  expect(cancelled.status).toBe(200);
  const close = shop.aClose(id, 1);
  await till.enqueue(close);
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(order().status).toBe('voided');
  const sale = shop.db.first(orders, { status: 'closed' })!;
  expect(sale).toMatchObject({ grand_total: 10_000, sold_shift_id: shop.db.first(shifts, {})!.id });
  expect(shop.db.list(orderItems, { order_id: sale.id })).toMatchObject([{ name: 'round 0' }]);
  expect(shop.db.list(payments).map(({ amount }) => amount)).toEqual([10_000]);
});

test('of guests who have joined others, only what they were charged for by mistake goes off the bill of all', async () => {
  const { shop, till, id, elsewhere, event, voided, order } = await twoTills();
  const other = shop.aBill();
  await till.enqueue(other);
  await till.drain();
  const all = shop.db.first(orders, { client_event_id: other.clientEventId })!.id;
  const joined = await elsewhere.post(`/v1/orders/${all}/absorb`, { ...event(), source_order_id: id });
  expect(joined.status).toBeLessThan(300);
  await till.enqueue(voided);
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(order().status).toBe('merged');
  const states = shop.db
    .list(orderItems, { order_id: all })
    .map(({ batch_id, kitchen_state }) => [batch_id === other.clientEventId, kitchen_state === 'cancelled']);
  expect(states.sort()).toEqual([
    [false, true],
    [true, false],
  ]);
});

test('a bill that another till has opened meanwhile goes on, and the count holds', async () => {
  const { shop, till, id, elsewhere, order } = await twoTills();
  const shiftId = shop.db.first(shifts, {})!.id;
  const count = { countedCash: 0, closedByUserId: shop.cashierId, managerOverrideUserId: elsewhere.user.id };
  await till.enqueue({ kind: 'closeShift', ...shop.written(), shiftId, ...count, carryTabIds: [] });
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect([order().id, order().status, shop.db.get(shifts, shiftId).counted_cash]).toEqual([id, 'open', 0]);
});

test('a member and the guests of a bill that has joined another come with it', async () => {
  const { shop, till, id, elsewhere, event } = await twoTills();
  const other = shop.aBill();
  await till.enqueue(other);
  await till.drain();
  const all = shop.db.first(orders, { client_event_id: other.clientEventId })!.id;
  const ani = { name: 'Ani', tier: 'reguler', loyalty_points: 0, notes: '' } as const;
  const customerId = shop.db.insert(customers, ani).id;
  await elsewhere.post(`/v1/orders/${all}/absorb`, { ...event(), source_order_id: id });
  await till.enqueue({ kind: 'attachTabCustomer', ...shop.written(), orderId: id, customerId });
  await till.enqueue({ kind: 'setTabGuestCount', ...shop.written(), orderId: id, guestCount: 3 });
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(shop.db.get(orders, all)).toMatchObject({ customer_id: customerId, guest_count: 3 });
});
