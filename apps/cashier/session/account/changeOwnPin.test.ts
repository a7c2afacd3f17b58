/*
 * Runs changeOwnPin against a test server and checks which PIN opens the till afterwards, online
 * and offline. The cases cover its outcomes: saved at once, refused by the server, and queued
 * because the answer was lost or the connection cut. Each begins with sariWorks, which signs a
 * person in and waits for her PIN to be cached.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { apiFetch } from '../../api/http/client';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { syncNow } from '../../api/outbox/drain';
import { listEntries, listQuarantineEntries } from '../../api/outbox/queue/counts';
import { startTillServer } from '../../testing/startTillServer';
import { hasLiveCachedPin, verifyOfflinePin } from '../pinCache';
import { cutConnection, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { getStaffSession, lockStaff } from '../staffSession';
import { startSessions } from '../startSessions';
import { changeOwnPin } from './changeOwnPin';

const PATH = '/v1/me/cashier-pin';

const server = await startTillServer();
beforeAll(() => {
  startSessions();
});

/** Sari stands at the till, which knows her PIN 1234 by now. */
async function sariWorks() {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  // The cache is filled some time after the sign-in. Without this wait, the offline checks could
  // run before there is a PIN to compare with.
  await vi.waitFor(async () => expect(await hasLiveCachedPin(person.id)).toBe(true));
  // Locks first, so that the result rests on this PIN and not on a session still open.
  const opens = async (pin: string) => {
    await lockStaff();
    return (await signInWith(person, pin)) !== null;
  };
  return {
    shop,
    person,
    opens,
    // Reads the session when called, so it acts for whoever is signed in at that moment.
    change: (from: string, to: string) => changeOwnPin(getStaffSession()!, from, to),
  };
}

test('the new PIN opens the till at once, and the old one nowhere, offline neither', async () => {
  const { person, opens, change } = await sariWorks();
  expect(await change('1234', '2580')).toBe('saved');
  // She goes on working, although the bearer of the old PIN has ended.
  await apiFetch('/v1/users');
  // The new PIN has to reach the cache too, or she could not sign in with it offline.
  await vi.waitFor(async () => expect(await verifyOfflinePin(person.id, '2580')).toBe(true));
  expect(await verifyOfflinePin(person.id, '1234')).toBe(false);
  expect([await opens('1234'), await opens('2580')]).toEqual([false, true]);
});

test('what the server refuses is never said to wait', async () => {
  const { change } = await sariWorks();
  await expect(change('9999', '2580')).rejects.toMatchObject({ body: { error: 'current_pin_wrong' } });
  // A 429 lies between 400 and 499 and isn't 408, so wasRefused counts it as a refusal: the error
  // is thrown and nothing enters the queue.
  server.fail(PATH, { status: 429 }, { times: 1 });
  await expect(change('1234', '2580')).rejects.toMatchObject({ status: 429 });
  expect(await listEntries()).toEqual([]);
  expect(getStaffSession()?.staffName).toBe('Sari');
});

test('a change whose answer got lost counts once, for her alone, whoever is there when it is sent', async () => {
  const { shop, person, opens, change } = await sariWorks();
  const dimas = (await shop.staff('cashier', { display_name: 'Dimas' })).user;
  // The request reaches the server but its answer doesn't come back. The till can't tell whether
  // the change counted, so it queues the same entry to be sent again.
  server.fail(PATH, { dropAnswer: true }, { times: 1 });
  expect(await change('1234', '2580')).toBe('queued');
  await lockStaff();
  // Dimas has the same PIN, 1234. If the queued change were applied to whoever is signed in, his
  // would change, which the last check would show.
  await signInWith({ ...person, id: dimas.id, userId: dimas.id, name: 'Dimas' }, '1234');
  recordFetchOutcome(true);
  await syncNow();
  // Both lists must be empty: the repeated change was neither left waiting nor set aside as
  // failed.
  expect([await listEntries(), await listQuarantineEntries()]).toEqual([[], []]);
  expect(await verifyOfflinePin(person.id, '1234')).toBe(false);
  expect([await opens('2580'), getStaffSession()?.staffName]).toEqual([true, 'Sari']);
  expect(await signInWith({ ...person, id: dimas.id, userId: dimas.id, name: 'Dimas' }, '1234')).toBeTruthy();
});

test('offline, a change waits, and the old PIN counts until it is sent', async () => {
  const { person, opens, change } = await sariWorks();
  const mend = cutConnection(server);
  expect(await change('1234', '2580')).toBe('queued');
  // Queuing leaves the cached PIN alone, so 1234 still works offline. Only after the connection is
  // mended and the queue sent does 2580 take over.
  expect(await verifyOfflinePin(person.id, '1234')).toBe(true);
  mend();
  await syncNow();
  expect(await verifyOfflinePin(person.id, '1234')).toBe(false);
  await vi.waitFor(async () => expect(await verifyOfflinePin(person.id, '2580')).toBe(true));
  expect(await opens('2580')).toBe(true);
});
