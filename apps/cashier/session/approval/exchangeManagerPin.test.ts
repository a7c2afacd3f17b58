/*
 * Checks the exchange of a manager's PIN against a till server that runs for the whole file, with
 * the connection up, cut or made to fail. `openTill` signs a manager and then a cashier in, so
 * that the device holds both PINs while the cashier stays at the till. Its `refusal` turns the
 * outcome into a string, either 'approved' or the error code, which lets one line tell the
 * refusals apart. The tests that cut the connection mend it again for what follows, and the clock
 * and the staff session are reset after each test.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { apiFetch } from '../../api/http/client';
import { apiErrorCode } from '../../api/http/errors';
import { secureStore } from '../../platform/storage/secureStore';
import { startTillServer } from '../../testing/startTillServer';
import { hydrateRolePermissions } from '../permissions/rolePermissions';
import { hasLiveCachedPin } from '../pinCache';
import { cutConnection, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { getStaffSession, lockStaff } from '../staffSession';
import { startSessions } from '../startSessions';
import { exchangeManagerPin } from './exchangeManagerPin';

const OVERRIDE = '/v1/auth/manager-override';
const HOUR = 3_600_000;

const server = await startTillServer();
beforeAll(() => {
  startSessions();
});
afterEach(async () => {
  // A test that fails half-way may leave the date faked, so the real clock returns before anything
  // else runs.
  vi.useRealTimers();
  await lockStaff();
});

/** The manager Maya has the PIN 1234 and was here before; the cashier Sari works the till now. */
async function openTill() {
  const { shop, person: sari } = await openShop(server);
  const { user } = await shop.staff('manager', { display_name: 'Maya' });
  const outletId = shop.outlet.id;
  await signInWith({ id: user.id, userId: user.id, name: 'Maya', outletId }, '1234');
  // Sign-in can return before the PIN is in the cache. If the connection were cut too early, the
  // device would answer `manager_offline_unavailable` instead of checking the PIN.
  await vi.waitFor(async () => expect(await hasLiveCachedPin(user.id)).toBe(true));
  await lockStaff();
  await signInWith(sari, '1234');
  await vi.waitFor(async () => expect(await hasLiveCachedPin(sari.id)).toBe(true));
  const approve = (pin: string, { userId = user.id, requireOnline = false } = {}) =>
    exchangeManagerPin({ userId, outletId, pin, requireOnline });
  // Only a failure of `approve` reaches `apiErrorCode`, since both handlers hang on the same
  // `then`.
  const refusal = (pin: string, options = {}) => approve(pin, options).then(() => 'approved', apiErrorCode);
  return { sari, maya: user, outletId, owner: shop.owner, approve, refusal };
}

test('a wrong PIN of a manager leaves the cashier at the till, and five of them lock the PIN', async () => {
  const { sari, maya, approve, refusal } = await openTill();
  const approval = await approve('1234');
  expect(approval).toMatchObject({ userId: maya.id, staffName: 'Maya', role: 'manager' });
  expect(approval.token).toBeTruthy();
  // 1234 is Sari's own right PIN, so it is the role that is refused here, with the same code as a
  // wrong PIN.
  expect(await refusal('1234', { userId: sari.id })).toBe('manager_pin_rejected');
  for (let wrong = 0; wrong < 5; wrong++) expect(await refusal('9999')).toBe('manager_pin_rejected');
  // Even the right PIN is refused now. This is the server's lock; the device's own lock has the
  // code `manager_pin_locked_offline`.
  expect(await refusal('1234')).toBe('manager_pin_locked');
  expect(getStaffSession()?.staffId).toBe(sari.id);
  // A refused override must not end the cashier's session, neither on the device nor for the
  // requests that follow.
  expect(await apiFetch('/v1/me')).toMatchObject({ user_id: sari.id });
});

test('a manager who never signs in here has approved once, and can do so without a connection', async () => {
  const { shop, person: sari } = await openShop(server);
  const { user: maya } = await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(sari, '1234');
  const approve = () => exchangeManagerPin({ userId: maya.id, outletId: shop.outlet.id, pin: '1234' });
  // Maya never signs in on this device, so this approval by the server is what brings her PIN into
  // the cache.
  await approve();
  await vi.waitFor(async () => expect(await hasLiveCachedPin(maya.id)).toBe(true));
  const mend = cutConnection(server);
  // Offline the role is the cached `staffRole`, here 'Manajer', where the server's answer would
  // carry 'manager'.
  expect(await approve()).toMatchObject({ staffName: 'Maya', role: 'Manajer', offlineAuthored: true });
  mend();
});

test('without a connection the device approves for half an hour, until the PIN is a day old', async () => {
  const { sari, approve, refusal } = await openTill();
  const mend = cutConnection(server);
  // Only the date is faked; real timers keep running, so that whatever waits on them doesn't hang.
  vi.useFakeTimers({ toFake: ['Date'] });
  const start = Date.now();
  const minutesLeft = async () => (Date.parse((await approve('1234')).expiresAt) - Date.now()) / 60_000;

  expect(await approve('1234')).toMatchObject({ staffName: 'Maya', token: '', offlineAuthored: true });
  vi.setSystemTime(start + 2 * HOUR);
  // Two hours in, the half hour ends long before the PIN's day does, so all 30 minutes are given.
  // One decimal place allows about three seconds of difference.
  expect(await minutesLeft()).toBeCloseTo(30, 1);
  vi.setSystemTime(start + 23.9 * HOUR);
  // 24 - 23.9 hours leaves 6 minutes of the PIN's day, and that cuts the half hour short. It may
  // be slightly less, because the PIN was cached just before `start`.
  expect(await minutesLeft()).toBeLessThanOrEqual(6);
  vi.setSystemTime(start + 24 * HOUR);
  // The PIN is still found and still right, but at a full day its approval is refused as expired.
  expect(await refusal('1234')).toBe('manager_offline_expired');
  vi.setSystemTime(start);
  expect(await refusal('1234', { userId: sari.id })).toBe('manager_pin_rejected');
  expect(await refusal('1234', { requireOnline: true })).toBe('manager_requires_online');
  mend();
});

test('without a connection a manager agrees only to what the business lets managers agree to', async () => {
  const { maya, outletId, owner } = await openTill();
  const payOut = () =>
    exchangeManagerPin({ userId: maya.id, outletId, pin: '1234', capability: 'cash.pay_out' }).then(
      () => 'approved',
      apiErrorCode,
    );
  const mend = cutConnection(server);
  expect(await payOut()).toBe('approved');
  mend();
  const changes = [{ role: 'manager', capability: 'cash.pay_out', mode: 'deny' }];
  await owner.patch('/v1/role-permissions', { changes });
  // Offline the decision rests on the permissions the device holds, so the change has to be loaded
  // before the connection is cut again.
  await hydrateRolePermissions();
  const mendAgain = cutConnection(server);
  expect(await payOut()).toBe('manager_pin_rejected');
  mendAgain();
});

test('the PIN of somebody who was never here is not called wrong, however often they type it', async () => {
  const { owner, refusal } = await openTill();
  const mend = cutConnection(server);
  // Six tries are one more than it takes to lock somebody. The answer stays the same because a
  // person without a cached PIN is turned away before a try is counted.
  for (let tries = 0; tries < 6; tries++) {
    expect(await refusal('1234', { userId: owner.user.id })).toBe('manager_offline_unavailable');
  }
  mend();
});

test('five wrong PINs without a connection lock the person until the server has seen the right one', async () => {
  const { maya, refusal } = await openTill();
  // The same id with a leading space and in capitals must meet the same lock, or respelling it
  // would give five new tries.
  const sameMaya = { userId: ` ${maya.id.toUpperCase()}` };
  let mend = cutConnection(server);
  for (let wrong = 0; wrong < 4; wrong++) expect(await refusal('9999')).toBe('manager_pin_rejected');
  // The fifth try is the one that locks, so it already reports the lock and not a wrong PIN.
  expect(await refusal('9999')).toBe('manager_pin_locked_offline');
  expect(await refusal('1234')).toBe('manager_pin_locked_offline');
  expect(await refusal('1234', sameMaya)).toBe('manager_pin_locked_offline');
  mend();
  expect(await refusal('1234')).toBe('approved');
  mend = cutConnection(server);
  // Approved offline again: the server's yes has cleared the tries counted on this device.
  expect(await refusal('1234')).toBe('approved');
  mend();
});

// Each row holds the fault, then the outcome for the right PIN and for a wrong one. The first
// three faults decide nothing, so the device checks the PIN itself; a 404 counts as an answer and
// ends the exchange for both PINs.
test.each([
  ['fails', { status: 503 }, 'approved', 'manager_offline_unavailable'],
  ['takes too long', { status: 408 }, 'approved', 'manager_offline_unavailable'],
  ['is a hotel', { portal: 200 }, 'approved', 'manager_offline_unavailable'],
  ['knows no such thing', { status: 404 }, 'manager_override_failed', 'manager_override_failed'],
] as const)('when the server %s', async (_what, fault, right, wrong) => {
  const { refusal } = await openTill();
  // Twice, once for each of the two exchanges below.
  server.fail(OVERRIDE, fault, { times: 2 });
  expect([await refusal('1234'), await refusal('9999')]).toEqual([right, wrong]);
});

test('a damaged count of tries approves nothing until the server has', async () => {
  const { refusal } = await openTill();
  const mend = cutConnection(server);
  // The broken entry belongs to somebody else, yet the whole record counts as unreadable, and the
  // device then refuses to approve anybody.
  await secureStore.set('meradin.cashier.approval_lockout.v1', '{"x":{"failureCount":-1}}');
  expect(await refusal('1234')).toBe('manager_offline_unavailable');
  mend();
  expect(await refusal('1234')).toBe('approved');
  const mendAgain = cutConnection(server);
  // The approval by the server has replaced or removed the damaged record, so the device can count
  // tries again.
  expect(await refusal('1234')).toBe('approved');
  mendAgain();
});
