/*
 * Drives the shift gate as a cashier would, against a test server whose database the tests can
 * read and change. Each test gets a new shop and a signed-in session, renders a small till inside
 * ShiftGate, presses buttons by their Indonesian names, and compares what the till shows with the
 * server's rows. Other tills are played by posting as a colleague or by writing rows directly. A
 * lost connection is played by cutConnection or server.fail; what was queued meanwhile goes out
 * with drain, which has to come after the connection is mended.
 */
import { randomUUID } from 'node:crypto';
import type { RoleKey } from '@meradin/domain/access/roles';
import { aSale } from '@meradin/server/testing/bills';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { shiftDevices, shifts, tillMovements } from '../../server/src/shift/shiftRows';
import { getPairing } from '../api/device/pairing';
import { apiSend } from '../api/http/client';
import { drain } from '../api/outbox/drain';
import { enqueue } from '../api/outbox/queue/queue';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { fetchXReport, getCachedXReportSync } from '../api/shift/shiftReports';
import {
  clearActiveShiftCache,
  peekPriorShift,
  refreshPriorShift,
  savePriorShift,
} from '../api/shift/shifts';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { saveCachedTables } from '../api/tables/tables';
import type { Cart } from '../cart/cart';
import { getCart, swapCart } from '../cart/cartStore';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { aCartLine } from '../order/cartLine.fixture';
import type { OrderType } from '../order/orderType';
import { SessionContext } from '../session/SessionContext';
import { cutConnection, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import type { StaffPinSession } from '../session/types';
import { getView, openView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { workedBy } from './autoCloseTime';
import { needShift } from './needShift';
import { tillHasNoShift } from './noShiftGuard';
import { usePriorShift } from './open/usePriorShift';
import { readReports } from './readsReports';
import { useShift } from './ShiftContext';
import { ShiftGate } from './ShiftGate';
import { getShiftGate, leaveShift } from './shiftGate';
import { slots } from './slots';
import { startShifts } from './startShifts';

/**
 * One server for the whole file; what keeps the tests apart is the shop that each of them opens.
 */
const server = await startTillServer();
beforeAll(async () => {
  startShifts();
});

/**
 * Both are set anew before each test. The helpers below read them when called, so they belong to
 * the shop of the running test.
 */
let opened: Awaited<ReturnType<typeof openShop>>;
let session: StaffPinSession;
beforeEach(async () => {
  opened = await openShop(server);
  session = (await signInWith(opened.person, '1234')) as StaffPinSession;
});

/**
 * Makes the state of the gate readable as text: the shift's id with "sent" or "unsent", and the
 * last answer of needShift in the button's name. That name is "Bayar undefined" until the first
 * answer, then "Bayar false" or "Bayar true".
 */
function Till() {
  const { shift, shiftPendingSync } = useShift();
  const [taken, setTaken] = useState<boolean>();
  return (
    <>
      <Text testID="till">{`${shift?.id} ${shiftPendingSync ? 'unsent' : 'sent'}`}</Text>
      <Press onPress={async () => setTaken(await needShift())}>
        <Text>{`Bayar ${taken}`}</Text>
      </Press>
    </>
  );
}

/**
 * The same person signs in each time, only the role differs: a cashier is stopped at the gate, an
 * owner gets through without a shift.
 */
const startTill = (roleKey: RoleKey = 'cashier') =>
  renderInTill(
    <SessionContext value={{ session: { ...session, roleKey }, signOutForKitchen: async () => {} }}>
      <ShiftGate>
        <Till />
      </ShiftGate>
    </SessionContext>,
  );
/**
 * Waits until the gate lets the till through, so this also fails where the gate stays closed.
 */
const tillText = async () => (await screen.findByTestId('till')).textContent;
/**
 * Waits for the button, so presses can follow each other without a wait for the screen in between.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

/**
 * Undefined when the server has no open shift.
 */
const openShiftRow = () => opened.shop.db.first(shifts, { closed_at: null });
/** Another till has opened the outlet's shift. */
async function openElsewhere() {
  const colleague = await opened.shop.staff('cashier', { display_name: 'Dimas' });
  // The float of 100.000 is what the counts and sums further down are measured against.
  const { body } = await colleague.post('/v1/shifts', {
    client_event_id: randomUUID(),
    outlet_id: opened.shop.outlet.id,
    device_id: opened.shop.device().deviceId,
    cashier_user_id: colleague.user.id,
    opening_float: 100_000,
  });
  return body.id as string;
}

async function closeElsewhere(id: string) {
  // Counts exactly the float that openElsewhere began with, so without sales there is no
  // difference.
  const closed = { client_event_id: randomUUID(), counted_cash: 100_000, closed_by_user_id: '' };
  await opened.shop.owner.post(`/v1/shifts/${id}/close`, closed);
}

/** The same, while this till has no connection. */
function openUnheard() {
  const { db, outlet, device } = opened.shop;
  // Borrows the cashier of an earlier shift, so the shop must have had one already. The row goes
  // straight into the database, without a request or a signal that this till could notice.
  const from = db.first(shifts, {})!;
  return db.insert(shifts, {
    outlet_id: outlet.id,
    device_id: device().deviceId,
    cashier_user_id: from.cashier_user_id,
    opening_float: 100_000,
    opened_at: new Date().toISOString(),
    cash_count_skipped: false,
    is_end_of_day: false,
  }).id;
}

test('sells once a shift is open, and goes on with it after a restart', async () => {
  const till = startTill();
  await press('500.000');
  // Choosing an amount opens nothing yet: there is no shift, and the till isn't rendered.
  expect([tillHasNoShift(), screen.queryByTestId('till')]).toEqual([true, null]);
  expect(screen.getByTestId('open-shift').textContent).toContain(session.staffName);
  await press('Buka shift');
  const shown = await tillText();
  expect(openShiftRow()).toMatchObject({ opening_float: 500_000, cashier_user_id: session.staffId });
  expect([shown, tillHasNoShift()]).toEqual([`${openShiftRow()?.id} sent`, false]);
  till.unmount();
  // Rendering again plays the restart. The check after it doesn't wait, so the shift has to be
  // there from the first render.
  startTill();
  // Without a question to the server.
  expect(screen.getByTestId('till').textContent).toBe(shown);
});

test('a new shift begins with guests at the tables, and within it the till stays as it is', async () => {
  await saveCachedTables(opened.shop.outlet.id, [{ id: 't', code: '2' } as FloorTable]);
  // Replaces the whole cart; with no lines given, nothing has been begun.
  const sellTo = (orderType: OrderType, order: Cart['order'] = []) =>
    act(() => swapCart({ orderType, order }));
  sellTo('takeaway');
  const till = startTill();
  await press('Buka shift');
  await tillText();
  expect(getCart().orderType).toBe('dinein');

  // Locked, and unlocked again.
  sellTo('takeaway');
  till.unmount();
  startTill();
  await tillText();
  // The same shift goes on, so the order type chosen within it must survive the second render.
  expect(getCart().orderType).toBe('takeaway');

  // Also for an owner, who doesn't open the next one before the first payment.
  act(leaveShift);
  expect(getCart().orderType).toBe('dinein');

  // What was begun is still taken home.
  sellTo('takeaway', [aCartLine()]);
  // leaveShift has closed nothing on the server. The shift still runs there, so the gate offers to
  // join it instead of opening another.
  await press('Gabung ke shift ini');
  await tillText();
  expect(getCart().orderType).toBe('takeaway');
  // The cart outlives the rendered till, so the begun order is cleared here for the next test.
  sellTo('dinein');
});

test('an owner goes straight on, and counts the drawer before the first payment', async () => {
  startTill('owner');
  await tillText();
  // Going back from the drawer count must answer false and leave the owner on the till; only the
  // second attempt opens a shift. "Bayar true" can be found once that attempt has answered.
  await press('Bayar undefined');
  await press('Kembali');
  await press('Bayar false');
  await press('500.000');
  await press('Buka shift');
  await press('Bayar true');
  expect(openShiftRow()).toMatchObject({ opening_float: 500_000 });
  expect(await tillText()).toBe(`${openShiftRow()?.id} sent`);
});

test.each([
  ['shift', 'kasir'],
  ['members', 'members'],
])('who opens a shift on the view "%s" goes on with "%s"', async (before, after) => {
  // Set before rendering, as the view that the gate finds. Only "shift" is swapped for "kasir";
  // somebody who was at "members" stays there.
  openView(before);
  startTill();
  await press('Buka shift');
  await tillText();
  expect(getView()).toBe(after);
});

test('a shift that was opened without a connection gets the id of the server', async () => {
  const mend = cutConnection(server);
  startTill();
  await press('Buka shift');
  // Until the server has answered, the shift goes by an id made on the device, and the cashier's
  // name is filled in from the session.
  expect(await tillText()).toMatch(/^shift-local-.* unsent$/);
  expect(getShiftGate().shift?.cashier_name).toBe(session.staffName);
  mend();
  await drain();
  // Asked repeatedly, since the new id may reach the till a little after drain is done.
  await vi.waitFor(async () => expect(await tillText()).toBe(`${openShiftRow()?.id} sent`));
});

test('two tills that opened a shift offline work on one, and the second is told', async () => {
  const mend = cutConnection(server);
  startTill();
  await press('200.000');
  await press('Buka shift');
  await tillText();
  mend();
  // The colleague's shift reaches the server before this till's queue is sent, so the queued
  // opening meets one that runs already.
  const running = await openElsewhere();
  await drain();
  await screen.findByText(/Shift Dimas sudah berjalan/);
  expect(await tillText()).toBe(`${running} sent`);
  // The float counted offline isn't lost: it enters the running shift as a movement of 200.000, on
  // top of the 100.000 that the other till began with.
  expect(opened.shop.db.list(tillMovements).map(({ amount }) => amount)).toEqual([200_000]);
  await press('Ini laci yang sama');
  await screen.findByText(/dihitung sekali saja/);
  // Saying that it is the same drawer voids the movement and keeps its row, which is what lets
  // "Urungkan" bring it back.
  expect(opened.shop.db.list(tillMovements)).toMatchObject([{ voided_at: expect.any(String) }]);
  await press('Urungkan');
  await screen.findByText(/kedua laci/);
  expect(opened.shop.db.list(tillMovements)[0]).not.toHaveProperty('voided_at');
});

test('who has opened a shift offline counts anew when the outlet’s drawer was counted and closed meanwhile', async () => {
  const mend = cutConnection(server);
  startTill();
  await press('200.000');
  await press('Buka shift');
  await tillText();
  mend();
  const closed = { client_event_id: randomUUID(), counted_cash: 100_000, closed_by_user_id: '' };
  // Opened and closed before the queue goes out, so the float typed offline is older than the last
  // count of the drawer.
  await opened.shop.owner.post(`/v1/shifts/${await openElsewhere()}/close`, closed);
  await drain();
  await screen.findByText(/Hitung laci lagi/);
  await screen.findByTestId('open-shift');
  // The late opening must not leave a shift running on the server; the cashier is asked to count
  // again first.
  expect(openShiftRow()).toBeUndefined();
});

test('two tills that share a drawer: without a connection, the second can say that it is counted already', async () => {
  const running = await openElsewhere();
  const { shop } = opened;
  const deviceId = getPairing()!.deviceId;
  // Makes this till a member of the shift, as a till that shares the drawer would be.
  shop.db.insert(shiftDevices, {
    shift_id: running,
    device_id: deviceId,
    joined_at: new Date().toISOString(),
  });
  const closed = { client_event_id: randomUUID(), counted_cash: 100_000, closed_by_user_id: '' };
  await shop.owner.post(`/v1/shifts/${running}/close`, closed);
  const till = startTill();
  await screen.findByText(/^Ditutup/);
  // With a connection the till can ask whether another has opened, so the choice isn't offered.
  expect(screen.queryByTestId('counted-elsewhere')).toBeNull();
  till.unmount();
  const mend = cutConnection(server);
  // Runs on the server while this till can't hear of it.
  const next = openUnheard();
  startTill();
  await press('Sudah dihitung di perangkat lain');
  await tillText();
  // The float is taken from the last count, 100.000, without anybody typing it.
  expect(getShiftGate().shift).toMatchObject({ opening_float: 100_000 });
  mend();
  await drain();
  await vi.waitFor(async () => expect(await tillText()).toBe(`${next} sent`));
  // A movement here would count the shared drawer twice.
  expect(shop.db.list(tillMovements)).toEqual([]);
});

// The columns are what the name says, the keys pressed before joining, the cash expected while
// offline, and the movements that reach the server. The keys 5, 2, 0, 000 type 520.000.
test.each([
  ['the drawer that is counted already', [], 100_000, []],
  ['with a drawer of its own', ['Saya punya laci sendiri', '5', '2', '0', '000'], 520_000, [520_000]],
])('a till that lost its connection before its first payment joins %s', async (_, keys, holds, brought) => {
  const running = await openElsewhere();
  const till = startTill();
  await screen.findByText('Dibuka Dimas, baru saja');
  // The report has to be cached before the connection goes; joining offline builds on what the
  // till has learned by then.
  await waitFor(() => expect(getCachedXReportSync(running)).toBeDefined());
  till.unmount();
  const mend = cutConnection(server);
  startTill();
  for (const key of [...keys, 'Gabung ke shift ini']) await press(key);
  expect(await tillText()).toMatch(/^shift-local-.* unsent$/);
  // Offline the till answers for one drawer only: the counted one with 100.000 or its own with
  // 520.000, not the sum of both.
  expect(getCachedXReportSync(getShiftGate().shift!.id)?.report.expected_cash).toBe(holds);
  mend();
  await drain();
  await vi.waitFor(async () => expect(await tillText()).toBe(`${running} sent`));
  // Only a drawer of its own adds a movement once the server has put this till into the running
  // shift.
  expect(opened.shop.db.list(tillMovements).map(({ amount }) => amount)).toEqual(brought);
});

test('a shift that this till joined and closed is not offered again when the connection has gone since', async () => {
  await openElsewhere();
  startTill();
  await press('Gabung ke shift ini');
  await tillText();
  const mend = cutConnection(server);
  // The shift still runs on the server, but the till can't ask there. It has to go by its having
  // left, and offer a new shift.
  act(leaveShift);
  await screen.findByRole('button', { name: 'Buka shift' });
  mend();
  await drain();
});

test('offers the shift of another till; a lost answer does not keep it out', async () => {
  const running = await openElsewhere();
  startTill();
  await screen.findByText('Dibuka Dimas, baru saja');
  // Whoever counts the drawer blind doesn't read first what was sold.
  expect(screen.getByTestId('running-shift').textContent).toMatch(/0 transaksi(?!.*Rp)/);
  // The server does join the till, and only its answer is lost, once. The button is pressed a
  // single time, so the till has to find its way in by itself.
  server.fail(/join$/, { dropAnswer: true }, { times: 1 });
  await press('Gabung ke shift ini');
  expect(await tillText()).toBe(`${running} sent`);
});

// The first case begins with no earlier shift; in the second one was opened and closed before, so
// the drawer has a last count.
test.each([
  ['comes along, unless it is the same drawer', async () => {}],
  ['isn’t asked about as what the last one had left', async () => closeElsewhere(await openElsewhere())],
])('a float that was typed while another till opened the shift %s', async (_, begin) => {
  await begin();
  startTill();
  await press(/500\.000$/);
  // Opened after the float was typed, so this till learns of it only when it tries to open its
  // own.
  const running = await openElsewhere();
  await press('Buka shift');
  await screen.findByRole('button', { name: 'Gabung, lacinya sama' });
  await press(/^Gabung, laci saya sendiri/);
  expect(await tillText()).toBe(`${running} sent`);
  const { body } = await opened.shop.owner.get(`/v1/shifts/${running}/x-report`);
  // 100.000 of the colleague and 500.000 brought along make 600.000.
  expect(body).toMatchObject({ expected_cash: 600_000, tills: ['Dimas', expect.any(String)] });
  // Both drawers lie ready, and nobody has worked yet.
  const worked = async () => {
    // Fetches the report first, so that workedBy is asked after the latest sums have come in.
    await fetchXReport(running);
    return workedBy(1, { id: running }) !== null;
  };
  // Two floats without a sale don't count as work; the one sale below does.
  expect(await worked()).toBe(false);
  await opened.shop.owner.post('/v1/sales', aSale(opened.shop.outlet.id));
  expect(await worked()).toBe(true);
});

test('whoever has counted just what the other till began with stands at the same drawer', async () => {
  startTill();
  // The keys type 1, 1.000, 10.000 and then 100.000, the same sum that openElsewhere begins with.
  for (const key of ['1', '000', '0', '0']) await press(key);
  const running = await openElsewhere();
  await press('Buka shift');
  const first = await screen.findByTestId('join-shift');
  expect(first.textContent).toBe('Gabung, lacinya sama');
  fireEvent.click(first);
  expect(await tillText()).toBe(`${running} sent`);
  const { body } = await opened.shop.owner.get(`/v1/shifts/${running}/x-report`);
  // The float stays at 100.000; a drawer brought along would have made it 200.000.
  expect(body).toMatchObject({ expected_cash: 100_000 });
});

// The names in the second column are pressed before the takeover. An empty list means that this
// till first starts after it.
test.each([
  ['a till of the old shift brings no drawer along, since it was counted', ['Gabung ke shift ini'], true],
  ['a till that had opened its own without a connection may bring that', ['200.000', 'Buka shift'], false],
  ['a new till may bring its own', [], false],
])('after a takeover, %s', async (_, began, isCounted) => {
  const last = await openElsewhere();
  const { owner, device } = opened.shop;
  // Only the case that opens a shift of its own loses its connection; the others have nothing
  // queued for drain to send.
  const mend = began.includes('Buka shift') ? cutConnection(server) : undefined;
  if (began.length > 0) {
    const till = startTill();
    for (const name of began) await press(name);
    await tillText();
    till.unmount();
  }
  mend?.();
  // One request closes the old shift with 100.000 and begins the next with the same amount.
  const count = { counted_cash: 100_000, next_opening_float: 100_000, next_device_id: device().deviceId };
  const by = { closed_by_user_id: owner.user.id, next_cashier_user_id: owner.user.id };
  await owner.post(`/v1/shifts/${last}/handover`, { client_event_id: randomUUID(), ...count, ...by });
  await drain();
  startTill();
  await screen.findByRole('button', { name: 'Ambil alih' });
  // The last column says whether the choice of an own drawer must be absent: true for the till
  // whose cash was in that count.
  expect(screen.queryByRole('button', { name: 'Saya punya laci sendiri' }) === null).toBe(isCounted);
});

test('where each till had a drawer of its own the day before, the same float lies in two', async () => {
  const last = await openElsewhere();
  const { owner, device } = opened.shop;
  // The owner joins with a float of 100.000, so the shift holds two drawers and is closed below
  // with 200.000.
  const own = { client_event_id: randomUUID(), device_id: device().deviceId, opening_float: 100_000 };
  await owner.post(`/v1/shifts/${last}/join`, { ...own, cashier_user_id: owner.user.id });
  const counted = { counted_cash: 200_000, closed_by_user_id: '' };
  await owner.post(`/v1/shifts/${last}/close`, { client_event_id: randomUUID(), ...counted });
  startTill();
  for (const key of ['1', '000', '0', '0']) await press(key);
  await openElsewhere();
  await press('Buka shift');
  // The typed 100.000 equals the other till's float, as in the test of the same drawer above.
  // After a day with separate drawers, the own drawer has to come first all the same.
  expect((await screen.findByTestId('join-shift')).textContent).toMatch(/^Gabung, laci saya sendiri/);
});

test('offers nobody to join a shift that has been closed meanwhile', async () => {
  const running = await openElsewhere();
  startTill();
  await screen.findByText('Dibuka Dimas, baru saja');
  await closeElsewhere(running);
  // Closing over the API is followed by the signal by hand, so the till asks again at once instead
  // of at its next regular look.
  act(() => emitStreamSignal(opened.shop.outlet.id, { kind: 'drawer_changed' }));
  await screen.findByTestId('open-shift');
  expect(screen.queryByRole('button', { name: 'Gabung ke shift ini' })).toBeNull();
});

test('takes over with a count; a large difference is not the cashier’s to decide', async () => {
  await openElsewhere();
  const { db, outlet } = opened.shop;
  // A count of 0 against 100.000 is off by more than this limit of 10.000, so it asks for a
  // manager; the full 100.000 typed next passes.
  await opened.shop.owner.patch(`/v1/outlets/${outlet.id}`, { variance_threshold_minor: 10_000 });
  startTill();
  await press('Ambil alih');
  await press('Hitung lacinya dulu');
  await press('0');
  await press('Ambil alih shift');
  await screen.findByText(/Perlu persetujuan manajer/);
  for (const key of ['1', '000', '0', '0']) await press(key);
  // The handover is carried out, but its answer is lost once.
  server.fail(/handover$/, { dropAnswer: true }, { times: 1 });
  await press('Ambil alih shift');
  await screen.findByText(/menerima laci dari Dimas/);
  await press('Selesai');
  await tillText();
  // Exactly two shifts, the closed one and the running one: the lost answer must not lead to a
  // second handover.
  expect(db.list(shifts, {}, { order: 'opened_at' }).map(({ counted_cash }) => counted_cash)).toEqual([
    100_000,
    null,
  ]);
});

test('whoever counts the drawer to take over reads what the others have sold from it meanwhile', async () => {
  await openElsewhere();
  const { owner, outlet } = opened.shop;
  // With a blind count the difference wouldn't be shown. The cached outlet is refreshed too, so
  // that this till knows of the change before it starts.
  await owner.patch(`/v1/outlets/${outlet.id}`, { cash_count_blind: false });
  await refreshOutletsCache();
  startTill();
  await press('Ambil alih');
  for (const key of ['1', '000', '0', '0']) await press(key);
  await screen.findByText('Cocok');
  await owner.post('/v1/sales', aSale(outlet.id));
  act(() => emitStreamSignal(outlet.id, { kind: 'order_changed' }));
  // The count stays at 100.000 while the sale raises what should be there to 128.000, hence 28.000
  // short. The pattern uses \s because formatted money may hold a no-break space.
  await screen.findByText(/^Kurang Rp\s28\.000/, {}, { timeout: 4_000 });
  await press('Ambil alih shift');
  await press('Selesai');
  // From then on it is theirs, also at the head of the till.
  expect(getShiftGate().shift?.cashier_name).toBe(session.staffName);
});

test('a shift whose drawer has been counted offline stays closed after a restart', async () => {
  const till = startTill();
  await press('Buka shift');
  await tillText();
  till.unmount();
  const mend = cutConnection(server);
  // Queued but not sent: the server still holds the shift as open, and only this till knows that
  // it was counted.
  await enqueue({
    kind: 'closeShift',
    clientEventId: randomUUID(),
    enqueuedAt: new Date().toISOString(),
    shiftId: openShiftRow()!.id,
    countedCash: 0,
    closedByUserId: session.staffId,
  });
  await clearActiveShiftCache();
  // The connection is back, yet nothing drains the queue before the gate is looked at. The waiting
  // close has to outweigh the open shift that the server would report.
  mend();
  startTill();
  await screen.findByTestId('open-shift');
  expect(openShiftRow()).toBeDefined();
});

test('the last count of this till stands in the drawer before the server has heard of it, and then the server’s', async () => {
  const first = await openElsewhere();
  await closeElsewhere(first);
  const shift_id = await openElsewhere();
  const outletId = opened.shop.outlet.id;
  // Brings the first shift in as the prior one, which is then rewritten below as this till's own
  // count of the second.
  await refreshPriorShift(outletId);
  const counted = { counted_cash: 250_000, in_drawer_minor: 250_000, variance: 0 };
  // The device_count of 0 is the mark that tells this till's own record from the server's, which
  // says 1.
  await savePriorShift(outletId, { ...peekPriorShift(outletId)!, shift_id, ...counted, device_count: 0 });
  // Only closing fails. The prior shift can still be fetched, and the server then answers with the
  // older one, which must not replace the count of 250.000.
  const mend = server.fail(/close$/, { status: 503 });
  const close = { shiftId: shift_id, countedCash: 250_000, closedByUserId: session.staffId };
  const written = { clientEventId: randomUUID(), enqueuedAt: new Date().toISOString() };
  await enqueue({ kind: 'closeShift', ...written, ...close });
  const { result } = renderHook(() => usePriorShift(outletId));
  await refreshPriorShift(outletId);
  expect(result.current).toMatchObject({ shift_id, in_drawer_minor: 250_000, device_count: 0 });
  mend();
  await drain();
  // Once the close has been sent, the server's record takes over, with the same cash and its own
  // device_count.
  await waitFor(() => expect(result.current).toMatchObject({ in_drawer_minor: 250_000, device_count: 1 }));
});

/** The till asks every two minutes, but a busy machine may not have begun to count when they are over. */
async function afterProbe(look: () => unknown) {
  // Up to five rounds, each two minutes of fake time and then as much as three seconds of waiting.
  // The last failure is thrown on, so the test reports what was missing on the screen.
  for (let triesLeft = 4; ; triesLeft--) {
    await act(() => vi.advanceTimersByTimeAsync(120_000));
    try {
      return await vi.waitFor(look, 3000);
    } catch (error) {
      if (triesLeft === 0) throw error;
    }
  }
}

test.each([
  [true, 'auto-closed-shift'],
  [false, 'open-shift'],
])('when the server has closed the shift (unpaid orders: %s) it shows %s', async (hasWork, expected) => {
  // Only the timeouts are faked, so dates stay real. They also move on with real time, or the
  // waits for the screen would hang.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  startTill();
  await press('Buka shift');
  await tillText();
  vi.spyOn(slots, 'hasPendingFloorWork').mockImplementation(
    (outletId) => hasWork && outletId === getPairing()?.outletId,
  );
  // Closed in the database without a signal, so the till can learn of it only by asking.
  opened.shop.db.update(shifts, openShiftRow()!.id, { closed_at: new Date().toISOString() });
  await afterProbe(() => screen.getByTestId(expected));
});

// Each way of hearing runs after the till has opened its shift, which is why the last one can rely
// on there being one.
test.each([
  ['hears at once', () => emitStreamSignal(opened.shop.outlet.id, { kind: 'drawer_changed' })],
  ['that comes back asks', () => emitStreamSignal(opened.shop.outlet.id, { kind: 'connected' }, true)],
  ['that slept over night asks as it wakes', () => document.dispatchEvent(new Event('visibilitychange'))],
  [
    'that missed it asks when its next sale is refused,',
    () => void apiSend('POST', '/v1/sales', aSale(opened.shop.outlet.id)).catch(() => {}),
  ],
  [
    'that reads an old sum of the drawer learns from its next look there',
    () => void fetchXReport(getShiftGate().shift!.id).catch(() => {}),
  ],
])('a till %s whether its shift has been closed', async (_how, tell) => {
  startTill();
  await press('Buka shift');
  await tillText();
  opened.shop.db.update(shifts, openShiftRow()!.id, { closed_at: new Date().toISOString() });
  act(() => void tell());
  await screen.findByTestId('open-shift');
});

test('interrupts nobody whose shift runs past midnight', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  startTill();
  await press('Buka shift');
  await tillText();
  // 90.000.000 ms are 25 hours, so the shift began on an earlier day whatever the time of the
  // test.
  const opened_at = new Date(Date.now() - 90_000_000).toISOString();
  opened.shop.db.update(shifts, openShiftRow()!.id, { opened_at });
  await afterProbe(() => expect(getShiftGate().shift?.is_stale).toBe(true));
  // Throws if the till is gone: a shift may become stale while somebody works, without the gate
  // closing on them.
  screen.getByTestId('till');
});

test('asks before yesterday’s shift goes on', async () => {
  const shift = startTill();
  await press('Buka shift');
  await tillText();
  const yesterday = new Date(Date.now() - 90_000_000).toISOString();
  opened.shop.db.update(shifts, openShiftRow()!.id, { opened_at: yesterday });
  // The same 25 hours as above, but the till starts anew here, and at a start the gate does ask.
  shift.unmount();
  startTill();
  await press('Lanjutkan shift ini');
  expect(await tillText()).toBe(`${openShiftRow()?.id} sent`);
});

test('a cashier reads reports at the closed gate, and stands there again before selling', async () => {
  startTill();
  await screen.findByRole('button', { name: 'Buka shift' });
  act(readReports);
  // The till is let through without a shift: its id is undefined, and tillHasNoShift goes on
  // saying so.
  expect([await tillText(), getView(), tillHasNoShift()]).toEqual(['undefined sent', 'laporan', true]);
  act(() => openView('kasir'));
  await screen.findByRole('button', { name: 'Buka shift' });
  // What is read there never opens the till by itself.
  act(() => openView('laporan'));
  // Having read reports once doesn't count as leave for the next time; going back to that view
  // alone keeps the gate closed.
  expect(screen.queryByTestId('till')).toBeNull();
  // The current view outlives the test, so it is set back to the till's own.
  openView('kasir');
});
