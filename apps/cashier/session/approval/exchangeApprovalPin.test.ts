/*
 * Checks who may approve the cancelling of a line, and whether the server or the device gave the
 * answer. `openTill` prepares a shop in which both people have a PIN stored on the device, and
 * `answer` boils each attempt down to one word: 'server', 'device' or the code of the refusal. The
 * tests compare these words with the connection there, with it cut, and with a server that fails.
 */
import { randomUUID } from 'node:crypto';
import { afterEach, expect, test, vi } from 'vitest';
import { apiErrorCode } from '../../api/http/errors';
import { clearStaffCache, listStaff } from '../../api/team/staff';
import { startTillServer } from '../../testing/startTillServer';
import { patchRolePermissions } from '../permissions/rolePermissions';
import { hasLiveCachedPin } from '../pinCache';
import { anAccount, cutConnection, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { enterAsOwner, lockStaff } from '../staffSession';
import { type ApprovalPin, exchangeApprovalPin } from './exchangeApprovalPin';

const server = await startTillServer();
afterEach(lockStaff);

/** Cashiers cancel lines with their own PIN here, waiters with somebody else's. Sari and Bayu were here before. */
async function openTill() {
  const { shop, person: sari } = await openShop(server);
  // Role permissions are changed as the owner, before the staff sign in.
  enterAsOwner(anAccount(shop));
  await patchRolePermissions([
    { role: 'cashier', capability: 'sales.line.cancel', mode: 'self_pin' },
    { role: 'waiter', capability: 'sales.line.cancel', mode: 'approval' },
  ]);
  const { user: bayu } = await shop.staff('waiter', { display_name: 'Bayu' });
  const outletId = shop.outlet.id;
  // One after the other, since the till holds one session. Sari comes last and stays signed in.
  for (const person of [{ id: bayu.id, userId: bayu.id, name: 'Bayu', outletId }, sari]) {
    await lockStaff();
    await signInWith(person, '1234');
    // The PIN is stored in the background; the offline answers depend on it.
    await vi.waitFor(async () => expect(await hasLiveCachedPin(person.id)).toBe(true));
  }
  // Bayu was added a moment ago, so the list is fetched anew to have him in it.
  await listStaff({ fresh: true });
  // Sari is the one who asks unless `more` says otherwise, so `approve(bayu)` means Bayu agreeing
  // to her request.
  const approve = (userId: string, more: Partial<ApprovalPin> = {}) =>
    exchangeApprovalPin({
      userId,
      outletId,
      pin: '1234',
      capability: 'sales.line.cancel',
      orderItemId: randomUUID(),
      actorUserId: sari.id,
      line: { usesKds: false, started: false },
      ...more,
    });
  // A refusal becomes a value here, so a list of outcomes can be compared in one go.
  const answer = (userId: string, more: Partial<ApprovalPin> = {}) =>
    approve(userId, more).then(({ online }) => (online ? 'server' : 'device'), apiErrorCode);
  return { sari: sari.id, bayu: bayu.id, shop, approve, answer };
}

test('who may cancel the line approves it, with the server or without', async () => {
  const { sari, bayu, shop, answer, approve } = await openTill();
  const orderItemId = randomUUID();
  expect(await approve(sari, { orderItemId })).toMatchObject({
    online: true,
    staffName: 'Sari',
    orderItemId,
    token: expect.stringMatching(/./),
  });
  const answers = async () => [
    await answer(sari),
    await answer(bayu),
    await answer(sari, { pin: '9999' }),
    await answer(sari, { orderItemId: '' }),
  ];
  // The last one has no line, so the device decides although the server could be reached. Without
  // a connection just the first answer changes, from 'server' to 'device'.
  expect(await answers()).toEqual(['server', 'approver_not_allowed', 'manager_pin_rejected', 'device']);
  const mend = cutConnection(server);
  expect(await answers()).toEqual(['device', 'approver_not_allowed', 'manager_pin_rejected', 'device']);
  // The owner never typed a PIN at this till, so there is nothing to check one against.
  expect(await answer(shop.owner.user.id)).toBe('manager_offline_unavailable');
  mend();
});

test('without a list of the staff a person confirms only their own doing', async () => {
  const { sari, bayu, answer } = await openTill();
  const mend = cutConnection(server);
  await clearStaffCache();
  // With no list, the role stored with the PIN counts for the person who asks. Once Bayu is the
  // one asking, the same PIN of Sari's is refused.
  expect([await answer(sari), await answer(sari, { actorUserId: bayu })]).toEqual([
    'device',
    'approver_not_allowed',
  ]);
  for (let wrong = 0; wrong < 4; wrong++) await answer(sari, { pin: '9999' });
  // The fifth wrong PIN is itself answered with the lock, and the right one no longer helps
  // afterwards.
  expect(await answer(sari, { pin: '9999' })).toBe('manager_pin_locked_offline');
  expect(await answer(sari)).toBe('manager_pin_locked_offline');
  mend();
});

// 503 leaves the matter open, so the device may decide. 404 is a decision: it stands, with the
// server's own code.
test.each([
  ['fails', 503, 'device'],
  ['knows no such thing', 404, 'internal_error'],
] as const)('when the server %s', async (_what, status, outcome) => {
  const { sari, answer } = await openTill();
  server.fail('/v1/auth/manager-override', { status }, { times: 1 });
  expect(await answer(sari)).toBe(outcome);
});
