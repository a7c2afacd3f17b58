/*
 * Takes the till's PIN sign-in through its online and offline ways against one test server,
 * started once for all tests. Each test opens a shop of its own, then spoils single answers, cuts
 * the connection or changes the server's data behind the till's back. The till's modules and
 * storage are shared, so many tests lock the till at their end to leave no session to the next.
 * What happens in the background is polled with `vi.waitFor`, not assumed to be done.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { auditEvents } from '../../server/src/core/audit';
import { devices, pins, users } from '../../server/src/core/identity';
import { outlets } from '../../server/src/outlet/outlets';
import { getPairing, pairSelfFromSession, renewPairing } from '../api/device/pairing';
import { apiFetch } from '../api/http/client';
import { getToken } from '../api/http/tokens';
import { drain } from '../api/outbox/drain';
import { enqueue } from '../api/outbox/queue/queue';
import { preloadCashierData } from '../api/preload';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { getCachedStaff, listStaff } from '../api/team/staff';
import { newWrite } from '../api/write/newWrite';
import { createStore } from '../platform/createStore';
import { startTillServer } from '../testing/startTillServer';
import { projectServerStaff } from './gate/rosterStaff';
import { signInAtGate } from './gate/signInAtGate';
import { getOfflineSession } from './offlineSession';
import { hasLiveCachedPin, verifyOfflinePin } from './pinCache';
import { anAccount, cutConnection, openShop } from './shop.fixture';
import { signInWith } from './signInWith';
import { signInWithOfflinePin } from './signInWithOfflinePin';
import { enterAsOwner, getStaffSession, loadSession, lockStaff } from './staffSession';
import { startSessions } from './startSessions';

const PIN = '/v1/auth/pin';
/**
 * Guards of a screen that stays open while nobody signs out.
 */
const always = { isGone: () => false, signedOutSince: () => false };

const server = await startTillServer();
beforeAll(() => {
  // Once is enough for the modules imported above. The restart test calls it again, for its fresh
  // copies.
  startSessions();
});
afterEach(() => {
  // Runs after a failed test too, so a faked date can't reach the next one.
  vi.useRealTimers();
});

/** The cashier was here before, so the device can check her PIN. */
async function openKnownShop() {
  const opened = await openShop(server);
  await signInWith(opened.person, '1234');
  // `signInWith` caches the PIN without waiting for it. Going on at once could lock the till
  // before there is anything to check offline.
  await vi.waitFor(async () => expect(await hasLiveCachedPin(opened.person.id)).toBe(true));
  await lockStaff();
  const offline = (pin: string) => signInWithOfflinePin({ id: opened.person.id, role: 'Kasir' }, pin, always);
  return { ...opened, offline };
}

test('four digits open the till, until the next person takes over', async () => {
  const { person } = await openShop(server);
  expect(await signInWith(person, '9999')).toBeNull();
  const session = await signInWith(person, '1234');
  expect(session).toMatchObject({ staffName: 'Sari', role: 'Kasir', roleKey: 'cashier', token: getToken() });
  expect([getStaffSession(), await loadSession()]).toEqual([session, session]);
  // Two kinds of store: locking resets the one of the person to 0 for good, while the form only
  // reads as empty and has its text back once Sari signs in again.
  const change = createStore(0, 'person');
  change.set(38_000);
  const typed = createStore('', 'form');
  typed.set('Bu Ratna, 4 orang');
  await lockStaff();
  expect([getStaffSession(), getToken(), await loadSession(), change.get()]).toEqual([null, null, null, 0]);
  expect(typed.get()).toBe('');
  await signInWith(person, '1234');
  expect(typed.get()).toBe('Bu Ratna, 4 orang');
  await lockStaff();
});

test('somebody who gets another role at work has it at the till', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  // Loads the list with the old role first, so the revalidation below has a change to bring.
  await listStaff();
  shop.db.update(users, person.id, { role: 'waiter' });
  await listStaff({ revalidate: true });
  await vi.waitFor(() => expect(getStaffSession()).toMatchObject({ role: 'Pelayan', roleKey: 'waiter' }));
  // The session that is loaded must agree with the one that subscribers see.
  expect((await loadSession())?.roleKey).toBe('waiter');
  await lockStaff();
});

test('a till that starts unlocked learns where whoever works it may work by now', async () => {
  const { shop, person } = await openShop(server);
  // Without the id, the copy of the outlet goes in as a second one.
  const { id: _, ...same } = shop.outlet;
  const next = shop.db.insert(outlets, { ...same, name: 'Depok' });
  await signInWith(person, '1234');
  await listStaff({ revalidate: true });
  shop.db.update(users, person.id, { outlet_ids: [next.id] });
  // Nobody asks for the staff list here: the preload alone has to bring the new outlet into the
  // cache.
  await preloadCashierData();
  expect(getCachedStaff()?.find(({ id }) => id === person.id)?.outletIds).toEqual([next.id]);
  await lockStaff();
});

test('a till whose bearer has ended, or is missing, gets a new one from the account', async () => {
  const { shop, person } = await openShop(server);
  // Kept for comparison: the token has to change, the device id has to stay.
  const { deviceId, token } = getPairing()!;
  // As from an earlier start: two days old.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 86_400_000 });
  expect(await signInWith(person, '1234')).toMatchObject({ staffName: 'Sari' });
  const renewed = getPairing()!.token;
  expect(renewed).not.toBe(token);
  vi.useRealTimers();

  // Takes the token away but leaves the pairing, so the sign-in has to fetch another for the same
  // device.
  await renewPairing('');
  expect(await signInWith(person, '1234')).toMatchObject({ staffName: 'Sari' });
  expect(getPairing()).toMatchObject({ deviceId, token: expect.stringContaining('.') });
  // After an older copy of the data was restored.
  shop.db.remove(devices, deviceId);
  // The server no longer knows the device. Pairing again must enter it under its old id, and the
  // list must hold that one device only.
  expect(await signInWith(person, '1234')).toMatchObject({ staffName: 'Sari' });
  expect(shop.db.list(devices)).toMatchObject([{ id: deviceId, device_kind: 'cashier' }]);
});

test('whoever works at one outlet gets into no other without the server', async () => {
  const { shop, person, offline } = await openKnownShop();
  // Shows that the cached PIN works at the first outlet, so the refusal below can only come from
  // the move.
  expect(await offline('1234')).toMatchObject({ kind: 'signedIn' });
  await lockStaff();
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
  await pairSelfFromSession(depok.id);
  expect(await hasLiveCachedPin(person.id)).toBe(false);
  // The answer is "wrong" and not "notCached", because the PIN is checked before the staff entry
  // is looked up.
  expect(await offline('1234')).toMatchObject({ kind: 'wrong' });
});

test('an answer that comes after a sign-out lets nobody in', async () => {
  const { person } = await openShop(server);
  // The delay lets the lock finish first. The sign-in noted the sign-out epoch before it asked, so
  // its late answer belongs to an epoch that has ended, and no session is kept.
  server.fail(PIN, { delay: 50 }, { times: 1 });
  const late = signInWith(person, '1234');
  await lockStaff();
  expect([await late, getToken(), await loadSession()]).toEqual([null, null, null]);
});

// All four return "unreachable", so only the callback tells them apart. A dropped line, a status
// from 500 up and a page that isn't from the API count as no answer; a 403 in the API's own form
// is an answer, and the device may not overrule it.
test.each([
  ['the line is cut', { dropAnswer: true }, true],
  ['the server fails', { status: 503 }, true],
  ['a hotel answers', { portal: 200 }, true],
  ['the server refuses in its own words', { status: 403 }, false],
] as const)('when %s, the device may decide: %s', async (_what, fault, mayDecide) => {
  const { person } = await openShop(server);
  server.fail(PIN, fault, { times: 1 });
  const onOutage = vi.fn();
  expect(await signInWith(person, '1234', { onOutage })).toBe('unreachable');
  expect(onOutage).toHaveBeenCalledTimes(mayDecide ? 1 : 0);
});

test('says how long the server takes no more PINs', async () => {
  const { person } = await openShop(server);
  // The server counts these itself; `signInWith` doesn't touch the lockout of the device. After
  // the fifth, even the right PIN only hears of the lock.
  for (let wrong = 0; wrong < 5; wrong++) expect(await signInWith(person, '0000')).toBeNull();
  expect(await signInWith(person, '1234')).toMatchObject({ locked: true, daily: false });
});

test('whoever came in offline waits for the server, and never acts as the owner', async () => {
  const { shop, person, offline } = await openKnownShop();
  const mend = cutConnection(server);
  expect(await offline('1234')).toMatchObject({
    kind: 'signedIn',
    session: { roleKey: 'cashier', token: '' },
  });
  // The owner's account is on this till too, but the request is rejected and not sent in the
  // owner's name.
  await expect(apiFetch('/v1/outlets')).rejects.toThrow('staff_token_awaited');
  mend();
  // With the line back, the held PIN is shown to the server, and a session with a token takes the
  // place of the offline one.
  await vi.waitFor(() => expect(getStaffSession()?.token).toBeTruthy());
  expect(await apiFetch('/v1/me')).toMatchObject({ user_id: person.id });
  enterAsOwner(anAccount(shop));
  expect(await apiFetch('/v1/me')).toMatchObject({ user_id: shop.owner.user.id });
});

test('what they did before they locked the till is theirs, though the owner’s account sends it', async () => {
  const { shop, person, offline } = await openKnownShop();
  const mend = cutConnection(server);
  await offline('1234');
  const outletId = shop.outlet.id;
  // Queued while the line is cut, so the entry outlives the session in which it was written.
  await enqueue({ kind: 'cartCleared', ...newWrite(), outletId, lineCount: 1, amountMinor: 45_000 });
  // Locking before the line is back makes the till forget the typed PIN. The cashier is never
  // proven, and the entry goes out through the owner's account.
  await lockStaff();
  mend();
  await drain();
  // The cashier stays the actor, and the mark says that no PIN has vouched for it.
  const theirs = { event_type: 'cart_cleared', actor_user_id: person.id, is_unproven: true };
  await vi.waitFor(() => expect(shop.db.list(auditEvents)).toMatchObject([theirs]));
});

test('a PIN that was changed meanwhile closes the till when the server is back', async () => {
  const { shop, person, offline } = await openKnownShop();
  const mend = cutConnection(server);
  await offline('1234');
  shop.db.update(pins, person.id, { hash: await server.hasher.pin.hash('5678') });
  // The till can't know of the change yet, so the session stays open.
  expect(getStaffSession()?.staffId).toBe(person.id);
  mend();
  // The till shows the server the 1234 that was typed. It no longer matches, and the refusal ends
  // the session.
  await vi.waitFor(() => expect(getStaffSession()).toBeNull());
});

test('a silent server keeps nobody waiting whom the till knows, and decides later', async () => {
  const { shop, person } = await openKnownShop();
  const [sari] = (await listStaff()).filter(({ id }) => id === person.id).map(projectServerStaff);
  const enter = (pin: string) => signInAtGate(sari!, pin, { isGone: () => false, t: (key) => key });
  // At another till, meanwhile.
  shop.db.update(pins, person.id, { hash: await server.hasher.pin.hash('5678') });
  // A slow answer, not a missing one: the connection itself stays up. The gate lets Sari in by the
  // cached PIN before the server has spoken.
  server.fail(PIN, { delay: 3_000 }, { times: 3 });
  // Whoever waited for the server would hear that this PIN is wrong.
  expect(await enter('1234')).toMatchObject({ kind: 'signedIn', session: { staffName: 'Sari', token: '' } });
  await vi.waitFor(() => expect(getStaffSession()).toBeNull());
  // The old PIN is still the cached one, so the new one has to be accepted by the server; the
  // token below shows that it was.
  expect(await enter('5678')).toMatchObject({ kind: 'signedIn' });
  expect(getStaffSession()?.token).toBeTruthy();
  await lockStaff();
});

test('after a restart, whoever came in offline types the PIN again, but not before the guest has gone', async () => {
  const { person, offline } = await openKnownShop();
  const mend = cutConnection(server);
  await offline('1234');

  // Fresh copies of the modules have an empty memory: the typed PIN is gone, while the stored
  // session is still there. The imports have to come after this line.
  vi.resetModules();
  const restarted = await import('./staffSession');
  const { serving } = await import('./servingGuest');
  (await import('./startSessions')).startSessions();
  // Set before the line is mended. With the till at rest, `guestServed` would resolve at once and
  // the session would end too early.
  serving.set('guest');
  mend();
  expect(await restarted.loadSession()).toMatchObject({ staffId: person.id });
  // The money is counted, and then the change.
  await new Promise((resolve) => setTimeout(resolve, 300));
  serving.set('change');
  // Gives a session that closes too early the time to do so. Turning from the guest to their
  // change is still the same guest.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(restarted.getStaffSession()).toMatchObject({ staffId: person.id });
  // From change to guest means the next guest, and now the PIN is asked for.
  serving.set('guest');
  await vi.waitFor(() => expect(restarted.getStaffSession()).toBeNull());
  await lockStaff();
});

test('five wrong PINs close the offline way for five minutes, for that person', async () => {
  const { offline } = await openKnownShop();
  // Only the date is faked, so real timers go on and the lock can be measured to the second.
  vi.useFakeTimers({ toFake: ['Date'] });
  for (let failureCount = 1; failureCount < 5; failureCount++) {
    expect(await offline('0000')).toEqual({ kind: 'wrong', failureCount });
  }
  expect(await offline('0000')).toEqual({ kind: 'locked', minutes: 5, counted: true });
  // Of 300 seconds 61 are left, which round up to 2 minutes. During a lock the right PIN isn't
  // looked at, and the try isn't counted.
  vi.setSystemTime(Date.now() + 239_000);
  expect(await offline('1234')).toEqual({ kind: 'locked', minutes: 2, counted: false });
  // 239 and 61 make 300 seconds, the very end of the lock, so this wrong PIN counts as the first.
  vi.setSystemTime(Date.now() + 61_000);
  expect(await offline('0000')).toEqual({ kind: 'wrong', failureCount: 1 });
  expect(await offline('1234')).toMatchObject({ kind: 'signedIn' });
  await lockStaff();
});

test('an offline sign-in that a sign-out overtakes leaves nothing behind', async () => {
  const { person } = await openKnownShop();
  // The guard is asked just before the epoch is read. The microtask runs at the next await, so the
  // lock falls after that reading, while the offline session is being written.
  const signedOutSince = () => {
    queueMicrotask(() => void lockStaff());
    return false;
  };
  const guards = { ...always, signedOutSince };
  expect(await signInWithOfflinePin({ id: person.id, role: 'Kasir' }, '1234', guards)).toEqual({
    kind: 'signedOut',
  });
  // The offline session was already on its way into storage, so the sign-in has to take it back.
  expect([await loadSession(), await getOfflineSession()]).toEqual([null, null]);
});

test('a cached PIN opens nothing once its week is over, its role was touched or its person archived', async () => {
  const { shop, person } = await openKnownShop();
  // Goes past `signInWithOfflinePin`, so the wrong tries here count towards no lock.
  const opens = () => verifyOfflinePin(person.id, '1234');
  expect([await opens(), await verifyOfflinePin(person.id, '1235')]).toEqual([true, false]);

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 7 * 86_400_000 });
  expect(await opens()).toBe(false);
  vi.useRealTimers();

  const key = 'meradin.cashier.pinCache.v1';
  const stored = getStringSync(key) ?? '';
  // Changes nothing but the role in the stored text, and the right PIN fails. With the old text
  // back it passes, so the role made the difference.
  setStringSync(key, stored.replaceAll('"cashier"', '"owner"'));
  expect(await opens()).toBe(false);
  setStringSync(key, stored);
  expect(await opens()).toBe(true);

  shop.db.update(users, person.id, { archived_at: new Date().toISOString() });
  // The device learns of the archiving from the list, and the cached PIN ends with it.
  await listStaff({ fresh: true });
  expect(await opens()).toBe(false);
});
