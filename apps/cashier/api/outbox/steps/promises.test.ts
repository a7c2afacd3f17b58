/*
 * Checks what becomes of promises a till made while the server didn't know of them: receipt links,
 * goods paid for at pickup, check-ins at the door, staff and their PINs, and passing notes. Each
 * test furnishes a new shop on the one shared server, queues writes through the helper and drains
 * them. The result is then read from the server's tables, from the till's queue and quarantine, or
 * from what the drain returns for the screen. Several tests change the server or the till between
 * two drains and send the same entry again, so the order of their steps matters.
 */
import { randomUUID } from 'node:crypto';
import type { TestServer } from '@meradin/server/testing';
import { expect, test } from 'vitest';
import { users } from '../../../../server/src/core/identity';
import { memberCheckins } from '../../../../server/src/membership/rows';
import { receiptLinks } from '../../../../server/src/payment/receiptLinks';
import { serviceStaff } from '../../../../server/src/service/serviceStaff';
import { startTillServer } from '../../../testing/startTillServer';
import { holdCheckinOverrideToken } from '../../membership/checkinOverrides';
import type { EntryFields, OutboxEntryKind } from '../queue/entry';
import { openShop } from '../shop.fixture';
import { aBarber, furnish } from './place.fixture';

const server = await startTillServer();

const at = '2026-03-20T03:00:00.000Z';
/**
 * It has 22 characters, with capitals among them, so that its lower-case form can serve as a
 * second, different token.
 */
const token = 'A1b2C3d4E5f6G7h8I9j0K1';

async function aTill() {
  const place = await furnish(await openShop(server));
  // Returns the event id, by which a test can requeue the entry or find its row later. The generic
  // parameter checks the fields against the kind; the cast is needed because the compiler can't
  // match an open kind to one member of the union.
  const write = async <K extends OutboxEntryKind>(kind: K, fields: EntryFields[K]) => {
    const clientEventId = randomUUID();
    await place.till.enqueue({ kind, clientEventId, enqueuedAt: at, ...fields } as never);
    return clientEventId;
  };
  return { ...place, place, write };
}

test('a receipt link reaches the server before its sale does, and that of a refused bill once it is taken', async () => {
  const { till, db, write, billId } = await aTill();
  const sale = randomUUID();
  // The local id of a sale contains its event id. The server can store the link under that event
  // and leave order_id null until the sale itself arrives.
  await write('receiptLink', { token, orderId: `sale-local-${sale}` });
  // The id of a bill says nothing to the server, so this link waits in quarantine until the till
  // has learnt the bill's server id.
  await write('receiptLink', { token: token.toLowerCase().padEnd(22, '0'), orderId: 'tab-local-1' });
  await till.drain();
  expect(db.list(receiptLinks)).toMatchObject([{ token, sale_client_event_id: sale, order_id: null }]);
  expect(till.loadLists()).toMatchObject({
    queue: [],
    quarantine: [{ lastError: 'receipt_link_sale_not_synced' }],
  });
  const { rememberServerId } = await import('../ids/serverIds');
  rememberServerId('tab-local-1', billId);
  // Nothing is requeued by hand: once the id is known, the drain takes the link out of quarantine
  // by itself.
  await till.drain();
  expect(db.list(receiptLinks, { order_id: billId })).toHaveLength(1);
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
});

test('for goods that have become cheaper somebody hears what was paid too much, not that it was paid twice', async () => {
  const { till, dropOffId, write } = await aTill();
  // The goods cost 10,000 by now, so of the 12,000 taken 2,000 are too much.
  await write('titipanCollect', {
    orderId: dropOffId,
    amountMinor: 12_000,
    body: { payment: { method: 'cash', amount: 12_000 } },
  });
  expect(await till.drain()).toMatchObject({
    overpaid: [{ orderNumber: expect.any(String), amount: 2_000 }],
  });
});

test('money for goods that were handed over before is booked, and somebody hears of it', async () => {
  const { till, dropOffId, write } = await aTill();
  const collect = (amount: number, more = {}) =>
    write('titipanCollect', {
      orderId: dropOffId,
      amountMinor: amount,
      body: { payment: { method: 'cash', amount }, ...more },
    });
  // The first collect pays for the goods. The second brings no money, so nobody has to hear of it,
  // and only the 25,000 of the third are reported as paid twice.
  await collect(10_000);
  await collect(0);
  await collect(25_000);
  expect(await till.drain()).toMatchObject({
    goodsPaidTwice: [{ orderNumber: expect.any(String), amount: 25_000 }],
  });
  expect(till.loadLists().quarantine).toEqual([]);
  // What a server of the version before had refused is sent once more by itself.
  await collect(5_000);
  const { editLists } = await import('../queue/lists');
  const lastError = 'titipan A-1: already collected [titipan_already_collected_paid]';
  // Moves the queued entry into quarantine with the old refusal as its error. The quarantine was
  // empty just before, so replacing it loses nothing.
  editLists(({ queue }) => ({ queue: [], quarantine: queue.map((entry) => ({ ...entry, lastError })) }));
  expect(await till.drain()).toMatchObject({ goodsPaidTwice: [{ amount: 5_000 }] });
  expect(till.loadLists().quarantine).toEqual([]);
  // Only a person can ask a customer for what went back twice.
  await collect(0, { hand_back: { method: 'cash' }, hand_back_minor: 2_000 });
  await till.drain();
  expect(till.loadLists().quarantine).toMatchObject([
    { lastError: expect.stringContaining('[titipan_already_collected_paid]') },
  ]);
});

test('a manager’s word at the door is asked for again after a restart, and then the server decides', async () => {
  const { till, db, customerId, outletId, deviceId, cashierId, write } = await aTill();
  const checkin = {
    customerId,
    outletId,
    deviceId,
    at,
    decision: 'in_override' as const,
    shownJudged: 'expired',
  };
  // The write claims an approval but names no approver, and no token is held for it. The first
  // drain therefore sets it aside with the bare code; after a requeue the error carries the
  // server's 403 as well.
  const id = await write('memberCheckin', { ...checkin, overrideApproved: true });
  await till.drain();
  expect(till.loadLists().quarantine).toMatchObject([{ lastError: 'checkin_needs_manager' }]);

  await till.requeueQuarantine(id);
  await till.drain();
  expect(till.loadLists().quarantine[0]!.lastError).toMatch(/403 .*\[checkin_needs_manager\]$/);
  // The entry stays the same and only the role changes, so the third attempt passes with the
  // cashier as approver. The check-in's row has the event id as its id.
  db.update(users, cashierId, { role: 'manager' });
  await till.requeueQuarantine(id);
  await till.drain();
  expect(db.list(memberCheckins)).toMatchObject([{ id, approved_by_user_id: cashierId }]);
});

test('a manager’s PIN at the door counts, also when the server never saw it or has forgotten it', async () => {
  const { till, db, customerId, outletId, deviceId, managerId, write } = await aTill();
  const checkin = {
    customerId,
    outletId,
    deviceId,
    at,
    decision: 'in_override' as const,
    shownJudged: 'expired',
  };
  const approved = { ...checkin, overrideApproved: true, approverUserId: managerId };
  await write('memberCheckin', approved);
  // The first check-in has no token at all, this one has a token that the server doesn't accept.
  // Both are still booked under the manager's name, but marked as unproven.
  holdCheckinOverrideToken(await write('memberCheckin', approved), 'too old');
  await till.drain();
  expect(db.list(memberCheckins)).toMatchObject([
    { approved_by_user_id: managerId, is_unproven: true },
    { approved_by_user_id: managerId, is_unproven: true },
  ]);
});

test('people and PINs that were set offline hold on the server, and stand nowhere in the clear', async () => {
  const { till, db, outletId, deviceToken, cashierId, managerId, write } = await aTill();
  db.update(users, cashierId, { role: 'manager' });
  const staffId = 'staff-local-1';
  const body = { displayName: 'Rani', role: 'cashier' as const, pin: '2580', outletId };
  await write('createStaff', { localUserId: staffId, body });
  const approved = { actorUserId: cashierId, managerOverrideUserId: managerId };
  // Names the new colleague by the local id, so it depends on the creation queued before it. The
  // drain exchanges that id and reports the server's in staffIdRewrites.
  await write('resetStaffPin', { staffId, newPin: '3691', ...approved });
  await write('changeOwnPin', { actorUserId: cashierId, currentPin: '1234', newPin: '4702' });
  // Ids and sealed texts may hold the same four digits among others.
  expect(JSON.stringify(till.loadLists())).not.toMatch(/\b(?<![-+/])(2580|3691|1234|4702)(?![-+/=])\b/);
  const { staffIdRewrites } = await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });

  const asTill = { Authorization: `Bearer ${deviceToken}` };
  const signIn = async (user_id: string, pin: string) =>
    (await server.nobody.post('/v1/auth/pin', { user_id, pin }, asTill)).status;
  // Signing in with 3691 and not with the 2580 of the creation shows that the reset was applied,
  // and to the right person.
  expect(await signIn(staffIdRewrites[0]!.userId, '3691')).toBe(200);
  expect(await signIn(cashierId, '4702')).toBe(200);

  // The PIN has been 4702 since the last drain, so 1234 is wrong now and the change ends in
  // quarantine with a 401.
  await write('changeOwnPin', { actorUserId: cashierId, currentPin: '1234', newPin: '5813' });
  await till.drain();
  const { lastError } = till.loadLists().quarantine[0]!;
  expect(lastError).toMatch(/401 .*\[current_pin_wrong\]$/);
});

test('an older change of a person gives way to a newer one, and the screen learns so once', async () => {
  const { till, db, cashierId, outletId, place, write } = await aTill();
  db.update(users, cashierId, { role: 'manager' });
  const staffId = aBarber(place);
  // aBarber stamps its person with a fixed date. Set to now, the server's row is newer than the
  // write, which is dated 3,600,000 ms or one hour back, on whatever day the test runs.
  db.update(serviceStaff, staffId, { client_updated_at: new Date().toISOString() });
  const body = {
    outlet_id: outletId,
    name: 'Lama',
    nickname: null,
    role_label: null,
    color: 'teal',
    serves: true,
    regular_days_off: [],
    client_updated_at: new Date(Date.now() - 3_600_000).toISOString(),
  };
  const id = await write('serviceStaffPut', { staffId, body });
  await till.drain();
  expect(db.get(serviceStaff, staffId).name).toBe('Budi');
  const { takeStaffWriteNotApplied } = await import('../../team/notAppliedStaffWrites');
  // Asking takes the mark away, so the second call for the same write returns false.
  expect([takeStaffWriteNotApplied(id), takeStaffWriteNotApplied(id)]).toEqual([true, false]);
});

test('a note that the server can not take is given up after ten tries, a stranger’s answer does not count', async () => {
  const { till, outletId, write } = await aTill();
  await write('cartCleared', { outletId, lineCount: 1, amountMinor: 1 });
  // The fault is in place only for the given number of drains, so different kinds of failure can
  // follow one another on the same entry.
  const tryTimes = async (fault: Parameters<TestServer['fail']>[1], times: number) => {
    const stop = server.fail('/v1/till/cart-cleared', fault);
    for (let i = 0; i < times; i++) await till.drain({ sendWhileOffline: true });
    stop();
  };
  // Nine server faults bring the count to 9, one short of the limit in sendNote. The two portal
  // answers leave it there, and the next 503 makes it 10, which moves the note to quarantine.
  await tryTimes({ status: 503 }, 9);
  await tryTimes({ portal: 403 }, 2);
  expect(till.loadLists()).toMatchObject({ queue: [{ serverFailures: 9 }], quarantine: [] });
  await tryTimes({ status: 503 }, 1);
  expect(till.loadLists()).toMatchObject({ queue: [], quarantine: [{ kind: 'cartCleared' }] });
});
