import { randomUUID } from 'node:crypto';
import { startTestServer, type TestServer } from '@meradin/server/testing';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { payments } from '../../../../server/src/bills/rows';
import { serviceBookings } from '../../../../server/src/bookings';
import { clearedCarts } from '../../../../server/src/clearedCarts';
import { users } from '../../../../server/src/core/identity';
import { feedback } from '../../../../server/src/feedback';
import { memberCheckins } from '../../../../server/src/memberCheckins';
import { receiptLinks } from '../../../../server/src/receiptLinks';
import { queueEntries } from '../../../../server/src/serviceQueue';
import { serviceStaff } from '../../../../server/src/serviceStaff';
import { titipanStates } from '../../../../server/src/titipan';
import { waitlistEntries } from '../../../../server/src/waitlist';
import type { EntryFields, OutboxEntryKind } from '../entry';
import { openShop } from '../shop.fixture';
import { furnish, type Place, sendTwice, type Writes } from './place.fixture';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

const at = '2026-03-20T03:00:00.000Z';
const token = 'A1b2C3d4E5f6G7h8I9j0K1';

const aBarber = ({ db, outletId }: Place) =>
  db.insert(serviceStaff, {
    outlet_id: outletId,
    name: 'Budi',
    color: 'teal',
    linked_owner: false,
    serves: true,
    regular_days_off: [],
    days: [{ business_date: '2026-03-21', status: 'off' }],
    client_updated_at: at,
  }).id;

const waiting = ({ db, outletId }: Place) =>
  db.insert(queueEntries, {
    outlet_id: outletId,
    business_date: '2026-03-20',
    queue_no: 1,
    wanted_item_ids: [],
    status: 'waiting',
    joined_at: at,
  }).id;

const aBooking = ({ outletId, itemId, customerId }: Place) => ({
  id: randomUUID(),
  client_event_id: randomUUID(),
  outlet_id: outletId,
  customer_id: customerId,
  contact_name: 'Ani',
  lines: [{ id: randomUUID(), item_id: itemId, guest_no: 1, starts_at: at, duration_min: 30 }],
});

const writes: Writes = {
  receiptLink: [
    ({ saleId }) => ({ token, orderId: saleId }),
    ({ db, saleId }) => db.list(receiptLinks, { order_id: saleId }).length,
  ],
  feedback: [
    () => ({ category: 'bug', severity: 'normal', message: 'Struk terpotong', context: { screen: 'till' } }),
    ({ db }) => db.list(feedback).length,
  ],
  serviceStaffPut: [
    ({ outletId }) => ({
      staffId: randomUUID(),
      body: {
        outlet_id: outletId,
        name: 'Budi',
        nickname: null,
        role_label: null,
        color: 'teal',
        serves: true,
        regular_days_off: [1],
        client_updated_at: at,
      },
    }),
    ({ db }) => db.list(serviceStaff, { name: 'Budi' }).length,
  ],
  serviceStaffArchive: [
    (place) => ({ staffId: aBarber(place) }),
    ({ db }) => db.list(serviceStaff).filter(({ archived_at }) => archived_at).length,
  ],
  serviceStaffDay: [
    (place) => ({ staffId: aBarber(place), businessDate: '2026-03-21', status: 'on' }),
    ({ db }) => db.first(serviceStaff, {})!.days.filter(({ status }) => status === 'on').length,
  ],
  serviceStaffDayClear: [
    (place) => ({ staffId: aBarber(place), businessDate: '2026-03-21' }),
    ({ db }) => 1 + db.first(serviceStaff, {})!.days.length,
  ],
  titipanStatus: [
    ({ billId }) => ({ orderId: billId, to: 'ready' }),
    ({ db }) => db.list(titipanStates, { status: 'ready' }).length,
  ],
  titipanLinesReady: [
    ({ billId }) => ({ orderId: billId, goodsReadyQty: '2.5' }),
    ({ db }) => db.list(titipanStates, { goods_ready_qty: '2.5' }).length,
  ],
  titipanPickup: [
    ({ billId }) => ({ orderId: billId, bags: 1 }),
    ({ db }) => db.first(titipanStates, {})!.bags_collected,
  ],
  titipanCollect: [
    ({ billId }) => ({
      orderId: billId,
      amountMinor: 20_000,
      body: { payment: { method: 'cash', amount: 20_000 } },
    }),
    ({ db, billId }) => db.list(payments, { order_id: billId }).length,
  ],
  serviceBookingCreate: [
    (place) => ({ body: aBooking(place) }),
    ({ db }) => db.list(serviceBookings, { authored_offline: true }).length,
  ],
  memberCheckin: [
    ({ customerId, outletId, deviceId }) => ({
      customerId,
      outletId,
      deviceId,
      at,
      decision: 'in',
      shownJudged: 'ok',
    }),
    ({ db }) => db.list(memberCheckins, { kind: 'member' }).length,
  ],
  queueWrite: [
    (place) => ({ entryId: waiting(place), op: 'call', outletId: place.outletId, body: {} }),
    ({ db }) => db.list(queueEntries, { status: 'called' }).length,
  ],
  waitlistCall: [
    ({ db, outletId }) => {
      const guests = { contact_name: 'Ani', party_size: 2, status: 'waiting' };
      const { id } = db.insert(waitlistEntries, { outlet_id: outletId, ...guests });
      return { waitlistId: id, calledAt: at };
    },
    ({ db }) => db.list(waitlistEntries, { called_at: at }).length,
  ],
  cartCleared: [
    ({ outletId }) => ({ outletId, lineCount: 3, amountMinor: 45_000 }),
    ({ db }) => db.list(clearedCarts, { amount_minor: 45_000 }).length,
  ],
};

test.each(Object.keys(writes) as (keyof typeof writes)[])('%s: a lost answer does no harm', async (kind) => {
  const place = await furnish(await openShop(server));
  if (kind.startsWith('serviceStaff')) place.db.update(users, place.cashierId, { role: 'manager' });
  const [write, count] = writes[kind] as [(place: Place) => object, (place: Place) => unknown];
  await sendTwice(server, place, kind, write(place));
  expect(count(place)).toBe(1);
});

async function aTill() {
  const place = await furnish(await openShop(server));
  const write = async <K extends OutboxEntryKind>(kind: K, fields: EntryFields[K]) => {
    const clientEventId = randomUUID();
    await place.till.enqueue({ kind, clientEventId, enqueuedAt: at, ...fields } as never);
    return clientEventId;
  };
  return { ...place, place, write };
}

test('a receipt link reaches the server before its sale does, but never for a bill that was refused', async () => {
  const { till, db, write } = await aTill();
  const sale = randomUUID();
  await write('receiptLink', { token, orderId: `sale-local-${sale}` });
  await write('receiptLink', { token: token.toLowerCase().padEnd(22, '0'), orderId: 'tab-local-1' });
  await till.drain();
  expect(db.list(receiptLinks)).toMatchObject([{ token, sale_client_event_id: sale, order_id: null }]);
  expect(till.loadLists()).toMatchObject({
    queue: [],
    quarantine: [{ lastError: 'receipt_link_sale_not_synced' }],
  });
});

test('money for goods that were handed over before is reported', async () => {
  const { till, billId, write } = await aTill();
  const collect = (amount: number) =>
    write('titipanCollect', {
      orderId: billId,
      amountMinor: amount,
      body: { payment: { method: 'cash', amount } },
    });
  await collect(20_000);
  await collect(0);
  await collect(25_000);
  await till.drain();
  expect(till.loadLists().quarantine).toMatchObject([
    { amountMinor: 25_000, lastError: expect.stringContaining('[titipan_already_collected_paid]') },
  ]);
});

test('a manager’s word at the door is asked for again after a restart, and then the server decides', async () => {
  const { till, db, customerId, outletId, deviceId, cashierId, write } = await aTill();
  const checkin = { customerId, outletId, deviceId, at, decision: 'in_override', shownJudged: 'expired' };
  const id = await write('memberCheckin', { ...checkin, overrideApproved: true });
  await till.drain();
  expect(till.loadLists().quarantine).toMatchObject([{ lastError: 'checkin_needs_manager' }]);

  await till.requeueQuarantine(id);
  await till.drain();
  expect(till.loadLists().quarantine[0]!.lastError).toMatch(/403 .*\[checkin_needs_manager\]$/);
  db.update(users, cashierId, { role: 'manager' });
  await till.requeueQuarantine(id);
  await till.drain();
  expect(db.list(memberCheckins)).toMatchObject([{ id, approved_by_user_id: cashierId }]);
});

test('an older change of a person gives way to a newer one, and the screen learns so once', async () => {
  const { till, db, cashierId, outletId, place, write } = await aTill();
  db.update(users, cashierId, { role: 'manager' });
  const staffId = aBarber(place);
  const body = {
    outlet_id: outletId,
    name: 'Lama',
    nickname: null,
    role_label: null,
    color: 'teal',
    serves: true,
    regular_days_off: [],
    client_updated_at: '2026-03-19T03:00:00.000Z',
  };
  const id = await write('serviceStaffPut', { staffId, body });
  await till.drain();
  expect(db.get(serviceStaff, staffId).name).toBe('Budi');
  const { takeStaffWriteNotApplied } = await import('../../notAppliedStaffWrites');
  expect([takeStaffWriteNotApplied(id), takeStaffWriteNotApplied(id)]).toEqual([true, false]);
});

test('a note that the server can not take is given up after ten tries, a stranger’s answer does not count', async () => {
  const { till, outletId, write } = await aTill();
  await write('cartCleared', { outletId, lineCount: 1, amountMinor: 1 });
  const tryTimes = async (fault: Parameters<TestServer['fail']>[1], times: number) => {
    const stop = server.fail('/v1/till/cart-cleared', fault);
    for (let i = 0; i < times; i++) await till.drain({ sendWhileOffline: true });
    stop();
  };
  await tryTimes({ status: 503 }, 9);
  await tryTimes({ portal: 403 }, 2);
  expect(till.loadLists()).toMatchObject({ queue: [{ serverFailures: 9 }], quarantine: [] });
  await tryTimes({ status: 503 }, 1);
  expect(till.loadLists()).toMatchObject({ queue: [], quarantine: [{ kind: 'cartCleared' }] });
});
