/*
 * Exercises the account session of a till against one real test server: which stored sessions
 * count, when a token is replaced, and what happens to staff, pairing, cached PINs and unsent work
 * when accounts change. Most cases start from a shop with queued work, change the account, and
 * compare the queue with the count taken before. Questions about discarding go to a registered
 * mock, whose calls show whether anybody was asked.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { beforeEach, expect, test, vi } from 'vitest';
import { users } from '../../server/src/core/identity';
import { forgetPairing, getPairing } from '../api/device/pairing';
import { getSessionToken, setSessionToken, setToken } from '../api/http/tokens';
import { recordFetchOutcome } from '../api/online/onlineStatus';
import { ownPendingCount, pendingCount } from '../api/outbox/queue/counts';
import { enqueue } from '../api/outbox/queue/queue';
import { cachedTenantDisplayName, fetchMeAccess, getCachedMeAccess } from '../api/session/me';
import { MERCHANT_SESSION_KEY } from '../api/storage/keys';
import { listStaff } from '../api/team/staff';
import { secureUuidV4 } from '../platform/random';
import { secureStore } from '../platform/storage/secureStore';
import { startTillServer } from '../testing/startTillServer';
import { guardCrossUserDiscard, registerCrossUserDiscardConfirmer } from './crossUserDiscard';
import { getLastKnownUserID } from './deviceHolder';
import {
  clearSession,
  getSession,
  isOpenTill,
  readSession,
  refreshSessionToken,
  retireSession,
  setSession,
} from './merchantSession';
import { isOwnerLocked, markOwnerLocked } from './ownerLock';
import { hasLiveCachedPin } from './pinCache';
import { anAccount, cutConnection, openShop } from './shop.fixture';
import { signInWith } from './signInWith';
import { enterAsOwner, getStaffSession, loadSession, signOut } from './staffSession';

const server = await startTillServer();
// Some tests cut the connection or register a confirmer, and both would otherwise carry over into
// the next test.
beforeEach(() => {
  recordFetchOutcome(true);
  registerCrossUserDiscardConfirmer(null);
});

const session = {
  token: 'first',
  expiresAt: new Date(Date.now() + 60_000).toISOString(),
  user: { userID: 'ana', displayName: 'Ana', email: '', kind: 'business_owner' as const },
};
/**
 * Writes straight to the secure store, past setSession, so a test can begin with a record that
 * setSession might never have written.
 */
const store = (record: object) => secureStore.set(MERCHANT_SESSION_KEY, JSON.stringify(record));
/**
 * Only the middle part is real: a payload with an end time. Header and signature are fillers.
 */
const tokenUntil = (exp: number) => `h.${btoa(JSON.stringify({ exp }))}.s`;

test.each([
  ['that still counts', session, 'ana'],
  ['that has expired', { ...session, expiresAt: new Date(0).toISOString() }, undefined],
  ['whose end is unreadable', { ...session, expiresAt: 'soon' }, undefined],
  ['of an unknown kind', { ...session, user: { ...session.user, kind: 'guest' } }, undefined],
  ['without a token', { ...session, token: '' }, undefined],
])('a stored session %s', async (_what, record, userID) => {
  await store(record);
  expect((await getSession())?.user.userID).toBe(userID);
  // A session that doesn't count is also wiped: no token in memory and no record in the store.
  expect([getSessionToken(), await secureStore.get(MERCHANT_SESSION_KEY)]).toEqual(
    userID ? ['first', expect.any(String)] : [null, null],
  );
  // Even when the session is turned down, the till still remembers whose it was. For the valid row
  // this line holds by itself.
  expect(userID ?? (await getLastKnownUserID())).toBe('ana');
});

test('offline, an expired account still works, since nobody could sign in again', async () => {
  await store({ ...session, expiresAt: new Date(0).toISOString() });
  const mend = cutConnection(server);
  expect(await getSession()).toMatchObject({ user: { userID: 'ana' } });
  // The same record is refused as soon as the connection is back, so the allowance lasts only
  // while offline.
  mend();
  expect(await getSession()).toBeNull();
});

test('a till whose account has ended stays open for its people, until somebody signs out', async () => {
  const { shop, person } = await openBusyShop();
  const people = () => listStaff({ revalidate: true }).then((staff) => staff.map(({ id }) => id));
  await retireSession();
  // Both tokens are gone now, yet the staff list below still comes from the server, because the
  // till itself stays open.
  setToken(null);
  expect([await getSession(), getSessionToken(), await isOpenTill()]).toEqual([null, null, true]);
  expect(await people()).toEqual(expect.arrayContaining([person.id, shop.owner.user.id]));
  await clearSession();
  expect(await isOpenTill()).toBe(false);
});

test('takes over only a later token, and never one of an account that has left', async () => {
  // All three ends lie far in the past, so what decides is their order among each other, not the
  // present time.
  const [old, now, later] = [tokenUntil(100), tokenUntil(200), tokenUntil(300)];
  await store({ ...session, token: now });
  await getSession();
  expect([await refreshSessionToken(old), await refreshSessionToken(now), getSessionToken()]).toEqual([
    false,
    false,
    now,
  ]);
  expect([await refreshSessionToken(later), (await getSession())?.token]).toEqual([true, later]);

  // Deliberately not awaited: the account leaves while the refresh is under way, and the refresh
  // must not bring it back.
  const late = refreshSessionToken(tokenUntil(400));
  await clearSession();
  expect([await late, getSessionToken(), await readSession()]).toEqual([false, null, null]);

  await store({ ...session, token: now });
  setSessionToken(now);
  // The same race with a new sign-in. The refresh would be later than the old token, but the
  // session it belongs to has been replaced, so 'second' must stay both in memory and in the
  // store.
  const overtaken = refreshSessionToken(later);
  await setSession({ ...session, token: 'second' });
  await overtaken;
  expect([getSessionToken(), (await getSession())?.token]).toEqual(['second', 'second']);
});

/** A till with an unsent write, and someone at it whose PIN the device knows. */
async function openBusyShop() {
  const opened = await openShop(server);
  await signInWith(opened.person, '1234');
  // The PIN may reach the cache only after signInWith has returned, so this polls for it.
  await vi.waitFor(async () => expect(await hasLiveCachedPin(opened.person.id)).toBe(true));
  await fetchMeAccess();
  await queueNote(opened.person.id);
  return opened;
}

const queueNote = (actorUserId: string) =>
  enqueue({
    kind: 'addOrderNote',
    clientEventId: secureUuidV4(),
    enqueuedAt: new Date().toISOString(),
    orderId: 'bill',
    body: 'Less sugar',
    actorUserId,
  });

/** A manager of the shop, with an account of their own. */
async function colleagueOf(shop: TestBusiness): Promise<TestBusiness> {
  const colleague = await server.business();
  // The same account gets a user row in this shop, so one person is an owner in one business and a
  // manager in another.
  shop.db.insert(users, {
    display_name: 'Budi',
    role: 'manager',
    account_id: colleague.owner.user.account_id,
    outlet_ids: [shop.outlet.id],
  });
  return colleague;
}

test('the next person works with the settings of the business, also without the server', async () => {
  const { shop, person } = await openBusyShop();
  const { tenants } = getCachedMeAccess() ?? {};
  expect(getCachedMeAccess()?.user_id).toBe(person.id);
  const mend = cutConnection(server);
  // With the connection cut, the owner's access can only come from what the device holds, and its
  // tenants must equal those cached for the person before.
  enterAsOwner(anAccount(shop));
  await vi.waitFor(() => expect(getCachedMeAccess()).toMatchObject({ user_id: shop.owner.user.id, tenants }));
  mend();
});

test('a sign-out takes unsent work only when it is told to', async () => {
  await openBusyShop();
  // Taken before the sign-out, since afterwards there may be nobody whose own work could be told
  // apart.
  const [waiting, own] = [await pendingCount(), await ownPendingCount()];
  await markOwnerLocked();
  await signOut();
  expect([getStaffSession(), await loadSession(), await isOwnerLocked()]).toEqual([null, null, false]);
  // The plain sign-out ends the staff session and the owner lock but leaves the queue and the
  // account's token.
  expect([await pendingCount(), getSessionToken()]).toEqual([waiting, expect.any(String)]);
  await signOut({ keepOutbox: false });
  expect(await pendingCount()).toBe(waiting - own);
});

test('another business finds nobody at the till, and no work of the former one is lost unasked', async () => {
  const { shop } = await openBusyShop();
  expect(cachedTenantDisplayName(shop.tenantId)).toBe('Kedai Uji');
  const waiting = await pendingCount();
  const other = await server.business();
  await clearSession();
  await setSession(anAccount(other));
  expect([getStaffSession(), await loadSession(), getPairing(), getCachedMeAccess()]).toEqual([
    null,
    null,
    null,
    null,
  ]);
  // The former shop's entries are still queued in full under the new account's token.
  expect([getSessionToken(), await pendingCount()]).toEqual([other.owner.token, waiting]);
});

test('a colleague at the same outlet keeps its pairing, its unsent work and its people’s PINs', async () => {
  const { shop, person } = await openBusyShop();
  const colleague = await colleagueOf(shop);
  // Would refuse if asked. The guard passes and the mock has no calls, so no question was put at
  // all.
  const answer = vi.fn(async () => false);
  registerCrossUserDiscardConfirmer(answer);
  const waiting = await pendingCount();
  await guardCrossUserDiscard(anAccount(colleague));
  await setSession(anAccount(colleague));
  expect([answer.mock.calls.length, await pendingCount()]).toEqual([0, waiting]);
  expect([getStaffSession(), getPairing()?.outletId, await hasLiveCachedPin(person.id)]).toEqual([
    null,
    shop.outlet.id,
    true,
  ]);
});

test('sales on a till that was removed stay for whoever works in that business', async () => {
  const { shop } = await openShop(server);
  await signOut();
  await setSession(anAccount(await colleagueOf(shop)));
  await queueNote(shop.owner.user.id);
  const waiting = await pendingCount();
  // Without a pairing the till no longer says which business it belongs to, yet the shop's owner
  // is let in unasked and the queue stays whole.
  await forgetPairing();
  const answer = vi.fn(async () => false);
  registerCrossUserDiscardConfirmer(answer);
  await guardCrossUserDiscard(anAccount(shop));
  await setSession(anAccount(shop));
  expect([answer.mock.calls.length, await pendingCount()]).toEqual([0, waiting]);
  await forgetPairing();
  // A stranger to that business is asked, and the mock's false turns into a rejection.
  await expect(guardCrossUserDiscard(anAccount(await server.business()))).rejects.toThrow('cancelled');
});

test('unsent work goes only when the person who signs in agrees', async () => {
  await openBusyShop();
  const other = anAccount(await server.business());
  const waiting = await pendingCount();
  const own = await ownPendingCount();
  const answer = vi.fn(async () => false);
  registerCrossUserDiscardConfirmer(answer);
  // The account that is already signed in may sign in again without a question.
  await guardCrossUserDiscard((await getSession())!);
  expect(answer).not.toHaveBeenCalled();

  await expect(guardCrossUserDiscard(other)).rejects.toThrow('session_switch_cancelled');
  // The question names only the account's own entries, not everything that waits.
  expect(answer).toHaveBeenCalledWith(own, 0);
  expect(await pendingCount()).toBe(waiting);

  answer.mockResolvedValue(true);
  await guardCrossUserDiscard(other);
  await setSession(other);
  // After a yes only the own entries go: with 3 waiting and 1 of them own, 2 would remain.
  expect(await pendingCount()).toBe(waiting - own);
  setToken(null);
});
