/*
 * Queues writes at a till, drains them against a test server and checks what becomes of those that
 * the server refuses or can't take yet. Before a test, a new shop and till are opened. The tests
 * then often change server rows behind the till's back, to stage what happened elsewhere. After
 * `till.drain()` they compare what the pass reports, what is left in the till's queue and
 * quarantine, and what the server's tables hold, since a write may well be dropped, kept or booked
 * without the other places showing it.
 */
import { randomUUID } from 'node:crypto';
import { beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../../../server/src/bills/rows';
import { auditEvents } from '../../../../server/src/core/audit';
import { pins, users } from '../../../../server/src/core/identity';
import { decidedModes } from '../../../../server/src/core/rights';
import { customers } from '../../../../server/src/customers/rows';
import { outlets } from '../../../../server/src/outlet/outlets';
import { shiftDevices, shifts } from '../../../../server/src/shift/shiftRows';
import { createPowerCutStore } from '../../../platform/storage/powerCutStore';
import { startTillServer } from '../../../testing/startTillServer';
import { anOpenShift } from '../bodies.fixture';
import type { EntryFields, OutboxEntryKind } from '../queue/entry';
import { openShop, type Shop, type Till } from '../shop.fixture';

const server = await startTillServer();
let shop: Shop;
let till: Till;
beforeEach(async () => {
  shop = await openShop(server);
  till = await shop.startTill();
});

/**
 * Gives the entry a new event id on every call, so writing the same fields twice makes two
 * separate writes and not a repeat of one.
 */
const write = <K extends OutboxEntryKind>(kind: K, fields: EntryFields[K]) =>
  till.enqueue({
    kind,
    clientEventId: randomUUID(),
    enqueuedAt: new Date().toISOString(),
    ...fields,
  } as never);
/**
 * Finds the server's id of a bill by the event it was queued with, so it has to be called after
 * the drain that made the bill.
 */
const idOf = (event: string) => shop.db.first(orders, { client_event_id: event })!.id;
const cashier = () => shop.db.first(users, { role: 'cashier' })!.id;

/**
 * Drains at once, so that the writes that follow can name the bill by the server's id.
 */
async function openBill(): Promise<string> {
  const bill = shop.aBill();
  await till.enqueue(bill);
  await till.drain();
  return idOf(bill.clientEventId);
}

test('a customer whose number is known already is that customer, also on account', async () => {
  // The same number as the till's 0812345678 below: +62 stands in place of the leading 0. The two
  // are one customer only if the numbers are compared in one form.
  const phone = '+62812345678';
  const known = shop.db.insert(customers, {
    name: 'Ani',
    phone,
    tier: 'reguler',
    loyalty_points: 0,
    notes: '',
  });
  const localCustomerId = 'cust-local-1';
  await write('createCustomer', { localCustomerId, body: { name: 'Bu Ani', phone: '0812345678' } });
  const payment = { method: 'tab', amount: 10_000 };
  // A sale on account leaves a debt, and the debt row at the end shows whether it went to the
  // known customer or to a second one.
  await till.enqueue(shop.aSale({ bon: { customer_id: localCustomerId }, payment }));
  const { customerIdRewrites } = await till.drain();
  // Both names come back, the one typed at the till and the one on the server, so that the cashier
  // can see whom the number belongs to.
  expect(customerIdRewrites).toEqual([
    { localCustomerId, customerId: known.id, sameNumber: { name: 'Bu Ani', known: 'Ani' } },
  ]);
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(shop.db.select('SELECT customer_id FROM debts')).toEqual([{ customer_id: known.id }]);
});

test('sales and bills go on without a customer who was refused', async () => {
  const localCustomerId = 'cust-local-1';
  const ofCustomer = { customer_id: localCustomerId };
  const bill = shop.aBill();
  await write('createCustomer', { localCustomerId, body: { name: 'Budi', phone: '12' } });
  // The sale and the bill are queued behind the customer and name its local id. Once the customer
  // is refused, that id will never get a counterpart on the server, so they have to let go of it.
  await till.enqueue(shop.aSale(ofCustomer));
  await till.enqueue({ ...bill, body: { ...bill.body, ...ofCustomer } });
  const { customerQuarantined } = await till.drain();
  expect(customerQuarantined).toMatchObject([{ localCustomerId }]);
  // The 2 are the sale and the bill, which are both booked below with no customer.
  expect(customerQuarantined[0]!.reason).toMatch(/invalid_phone.*\(detached from 2 downstream sale\/tab\)$/);
  expect(shop.bills().map(({ customer_id }) => customer_id)).toEqual([null, null]);
});

test('a bill that was paid elsewhere needs no guests or customer, but tables are reported and money is booked', async () => {
  const orderId = await openBill();
  // Closed in the database, so the till still takes the bill for open when it queues the next four
  // writes.
  shop.db.update(orders, orderId, { status: 'closed' });
  await write('setTabGuestCount', { orderId, guestCount: 4 });
  await write('attachTabCustomer', { orderId, customerId: null });
  await write('moveTable', { localOrderId: orderId, newTableId: randomUUID(), newTableCode: '7' });
  const payment = { amountMinor: 5_000, paymentMethod: 'cash', actorUserId: '' };
  await write('partialPayment', { orderId, ...payment });
  const { acked, moveTableRejected } = await till.drain();
  // The 3 are the guest count, the customer and the part payment. The move is the fourth: it is
  // reported and set apart, because guests may really be sitting at table 7.
  expect([acked, moveTableRejected]).toMatchObject([3, [{ orderId, tableCode: '7' }]]);
  expect(till.loadLists().quarantine.map(({ kind }) => kind)).toEqual(['moveTable']);
  expect(shop.db.list(payments, { order_id: orderId })).toMatchObject([{ amount: 5_000 }]);
});

test('a refund of a sale that was taken back is no success', async () => {
  const sale = shop.aSale();
  await till.enqueue(sale);
  await till.drain();
  const reversal = {
    orderId: idOf(sale.clientEventId),
    reason: '',
    actorUserId: '',
    managerOverrideUserId: '',
  };
  shop.db.update(users, cashier(), { role: 'manager' });
  await write('voidOrder', reversal);
  // With an event id of its own this is a second void, not a repeat of the first. It still counts
  // as done, since the sale is already taken back.
  await write('voidOrder', reversal);
  await write('refundOrder', { ...reversal, amount: 1_000 });
  expect(await till.drain()).toMatchObject({ acked: 2, quarantined: 1 });
  expect(till.loadLists().quarantine).toMatchObject([{ kind: 'refundOrder' }]);
  // One sale and one reversal: neither the second void nor the refund of 1_000 has moved money
  // again.
  expect(shop.db.list(payments).map(({ amount }) => amount)).toEqual([10_000, -10_000]);
});

test('a kitchen that has cooked refuses a cancel, unless a manager has agreed', async () => {
  const capability = 'sales.line.cancel_prepared';
  // Cashiers need an approval for this right here, which is why the refusal below names an
  // approval as its next step.
  shop.db.insert(decidedModes, { role: 'cashier', capability, mode: 'approval' });
  const orderId = await openBill();
  const line = shop.db.first(orderItems, { order_id: orderId })!;
  shop.db.update(outlets, shop.db.first(outlets, {})!.id, { uses_kds: true });
  // What the notice must give back to the cashier is kept apart from what is sent besides, so the
  // same object can be expected further down.
  const about = { orderId, lineName: 'Kopi', reason: 'Salah' };
  const cancel = { ...about, orderItemId: line.id, state: 'cancelled' as const };
  const { printKitchenCancel } = till.slots;
  till.slots.printKitchenCancel = vi.fn();
  await write('kitchenState', { ...cancel, kitchenCancelPrint: { key: 'slip' } });
  const { lineCancelRefused } = await till.drain();
  // The slip goes to the kitchen once, although the server refuses the cancel in the same pass.
  expect(till.slots.printKitchenCancel).toHaveBeenCalledExactlyOnceWith({ key: 'slip' });
  till.slots.printKitchenCancel = printKitchenCancel;
  expect(lineCancelRefused).toMatchObject([
    {
      code: 'manager_override_required',
      nextStep: { kind: 'approval', capability },
      orderItemId: line.id,
      ...about,
    },
  ]);
  // A refused cancel is reported and then leaves both lists. It isn't retried by itself, so the
  // approved one below has to be written anew.
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });

  const { id: managerId } = shop.db.insert(users, { display_name: 'Maya', role: 'manager', outlet_ids: [] });
  // The pin is stored under the user's own id, and hashed by the server's hasher so that the
  // override request can check 4711 against it.
  shop.db.insert(pins, { id: managerId, hash: await server.hasher.pin.hash('4711') });
  const { apiFetch } = await import('../../http/client');
  const asked = { user_id: managerId, outlet_id: '', pin: '4711' };
  const approval = await apiFetch<{ token: string; expires_at: string }>('/v1/auth/manager-override', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(asked),
  });
  await write('kitchenState', {
    ...cancel,
    overrideToken: approval.token,
    overrideExpiresAt: approval.expires_at,
  });
  // The token must not show up in the till's lists, yet the drain still has to present it: the
  // audit row names the manager as approver and counts the approval as proven.
  expect(JSON.stringify(till.loadLists())).not.toContain(approval.token);
  expect(await till.drain()).toMatchObject({ acked: 1 });
  expect(shop.db.list(auditEvents)).toMatchObject([{ approver_user_id: managerId, is_unproven: false }]);
});

test('a line without an id is looked up once, also when the till is restarted in between', async () => {
  // Both tills of this test are started on the same store, so the second one finds the lists that
  // the first has left.
  const power = createPowerCutStore();
  till = await shop.startTill(power);
  const bill = shop.aBill();
  await till.enqueue(bill);
  await till.enqueue(shop.aRound(bill.localOrderId, 0));
  // Without an id, the line is described by its name, quantity and price. The second cancel asks
  // for 'Teh', which isn't on the bill, so its lookup has to fail.
  const line = { item_id: '', open_name: 'round 0', quantity: 1, unit_price_minor: 10_000 };
  await write('cancelSentLine', { orderId: bill.localOrderId, line });
  await write('cancelSentLine', { orderId: bill.localOrderId, line: { ...line, open_name: 'Teh' } });
  // The first cancel loses its answer once, so the till can't tell whether it was carried out and
  // keeps it in the queue.
  server.fail(/kitchen-state/, { dropAnswer: true }, { times: 1 });
  await till.drain();
  // The id that was found is stored with the entry. After the restart the cancel is sent with it
  // instead of searching for the line again.
  expect(till.loadLists().queue[0]).toMatchObject({ resolvedOrderItemId: expect.any(String) });

  till = await shop.startTill(power);
  await till.drain();
  // The cancel was sent in both passes, but one line is cancelled.
  expect(shop.db.list(orderItems, { kitchen_state: 'cancelled' })).toHaveLength(1);
  const lastError = `cancelled line not found on order ${idOf(bill.clientEventId)}`;
  expect(till.loadLists()).toMatchObject({ queue: [], quarantine: [{ lastError }] });
});

test('of two shifts that were opened without a connection, the second joins the first', async () => {
  const [running] = shop.db.list(shifts);
  // The running shift now belongs to another device, so this till's own opening meets a shift that
  // it didn't know of.
  shop.db.update(shifts, running!.id, { device_id: randomUUID() });
  const localShiftId = 'shift-local-1';
  const outletId = running!.outlet_id;
  await write('openShift', {
    body: anOpenShift({
      outlet_id: outletId,
      device_id: shop.deviceId,
      opening_float: 50_000,
      cashier_user_id: cashier(),
    }),
    localShiftId,
  });
  // Queued behind the opening, the sale goes through only if the local shift is matched with the
  // running one.
  await till.enqueue(shop.aSale());
  const { shiftIdRewrites } = await till.drain();
  expect(shiftIdRewrites).toEqual([{ localShiftId, shiftId: running!.id }]);
  expect(shop.db.list(shifts)).toHaveLength(1);
  // The joining till brings its own opening float into a shift that has begun already. The 50_000
  // are booked as a pay-in, or the cash expected at the count would lack them.
  expect(shop.db.select('SELECT type, amount FROM till_movements')).toEqual([
    { type: 'pay_in', amount: 50_000 },
  ]);
  expect(shop.bills()).toHaveLength(1);
});

test('a new shift waits until someone has settled the count of the last one', async () => {
  const [last] = shop.db.list(shifts);
  const outlet = last!.outlet_id;
  shop.db.insert(shiftDevices, { shift_id: last!.id, device_id: shop.deviceId, joined_at: last!.opened_at });
  // The count of 70_000 is too far off for a limit of 1_000, and near enough for the 100_000 set
  // further down. So the same count is refused first and accepted later.
  shop.db.update(outlets, outlet, { variance_threshold_minor: 1_000 });
  till.slots.saveCloseShiftNotice = vi.fn(async () => {});
  const close = { shiftId: last!.id, countedCash: 70_000, closedByUserId: cashier() };
  await write('closeShift', close);
  const of = { outlet_id: outlet, device_id: shop.deviceId, cashier_user_id: cashier() };
  const open = anOpenShift(of);
  await write('openShift', { body: open, localShiftId: 'shift-local-1' });
  await till.enqueue(shop.aSale());

  const { closeShiftRejected } = await till.drain();
  expect(closeShiftRejected).toEqual([{ shiftId: last!.id, kind: 'needs_manager_pin', countedCash: 70_000 }]);
  expect(till.slots.saveCloseShiftNotice).toHaveBeenCalledWith(
    expect.objectContaining({ kind: 'needs_manager_pin', countedCash: 70_000 }),
  );
  // Only the count needs a decision and is set apart. The opening stays in the queue with its
  // reason, and the sale behind it keeps its place, so both can follow without being written
  // again.
  expect(till.loadLists()).toMatchObject({
    queue: [{ lastError: 'waiting_for_previous_shift_close' }, { kind: 'sale' }],
    quarantine: [{ kind: 'closeShift' }],
  });

  shop.db.update(outlets, outlet, { variance_threshold_minor: 100_000 });
  // In the first moment, the count is still judged by the limit that the till had heard of.
  await vi.waitFor(async () => {
    // Requeued in every round, since a count that is refused again goes back to the quarantine,
    // where a drain alone wouldn't pick it up.
    await till.requeueAllQuarantine();
    await till.drain();
    expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  });
  // The last shift is closed and the new one open, so the two were taken in their order.
  expect(shop.db.list(shifts).map(({ closed_at }) => closed_at !== null)).toEqual([true, false]);

  // Opened once more by an older copy of the till: the server's open shift is this one.
  const [, opened] = shop.db.list(shifts);
  await write('openShift', { body: open, localShiftId: 'shift-local-2' });
  const { shiftIdRewrites } = await till.drain();
  // The second local id leads to the same shift, so entries written under either id end up in one
  // place.
  expect(shiftIdRewrites).toEqual([{ localShiftId: 'shift-local-2', shiftId: opened!.id }]);

  // The server closed it in another way: this count was not used, and the cashier learns so.
  await write('closeShift', close);
  expect((await till.drain()).closeShiftRejected).toMatchObject([{ kind: 'auto_closed' }]);
});

test('a part payment waits for a shift', async () => {
  const orderId = await openBill();
  const [running] = shop.db.list(shifts);
  // Closed on the server alone: the till isn't told, and still queues the payment.
  shop.db.update(shifts, running!.id, { closed_at: new Date().toISOString() });
  await write('partialPayment', { orderId, amountMinor: 5_000, paymentMethod: 'cash', actorUserId: '' });
  await till.drain();
  // A missing shift is no refusal. The payment stays in the queue and not in the quarantine, so
  // the next drain after an opening books it without anyone's help.
  expect(till.loadLists().queue).toHaveLength(1);
  shop.openShift();
  await till.drain();
  expect(shop.db.list(payments)).toHaveLength(1);
});
