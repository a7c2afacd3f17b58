/*
 * Checks which managers the device names as able to approve offline, and until when. PINs are
 * cached at faked hours, and the list is then read at a later hour, so that some have outlived
 * their day.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startTillServer } from '../../testing/startTillServer';
import { cachePinInBackground } from '../pinCache';
import { openShop } from '../shop.fixture';
import { readOfflineManagers } from './offlineManagers';

const HOUR = 3_600_000;

const server = await startTillServer();
afterEach(() => vi.useRealTimers());

test('only those are named whose PIN counts here, with the hour until which all of them can approve', async () => {
  const { person } = await openShop(server);
  const start = Date.now();
  // Moves only the date, counted from `start`, so `waitFor` can still poll on real timers.
  const at = (hour: number) => vi.useFakeTimers({ now: start + hour * HOUR, toFake: ['Date'] });
  for (const [name, hour] of [
    ['Maya', 0],
    ['Hendra', 10],
    ['Wati', 28],
  ] as const) {
    at(hour);
    const staffId = `${person.id}${name}`;
    cachePinInBackground({ staffId, staffName: name, staffRole: 'Manajer', pin: '1234' });
    // The write runs in the background; it has to be finished before the clock moves on, or the
    // PIN could get a later hour.
    await vi.waitFor(async () => expect((await readOfflineManagers()).names).toContain(name));
  }
  at(30);
  const { names, untilMs } = await readOfflineManagers();
  expect(names).toEqual(['Hendra', 'Wati']);
  // At hour 30 Maya's PIN has ended at 24. Hendra's ends at 10 + 24 = 34 and Wati's at 28 + 24 =
  // 52, so both can approve until 34.
  expect(Math.round((untilMs! - start) / HOUR)).toBe(34);
});

test('a manager’s PIN approves for a day without the server, and the manager is named after that', async () => {
  const { person } = await openShop(server);
  cachePinInBackground({ staffId: person.id, staffName: 'Maya', staffRole: 'Manajer', pin: '1234' });
  await vi.waitFor(async () => expect((await readOfflineManagers()).names).toEqual(['Maya']));
  expect((await readOfflineManagers()).untilMs).toBeGreaterThan(Date.now());
  vi.useFakeTimers({ now: Date.now() + 25 * 3_600_000, toFake: ['Date'] });
  // After 25 hours nobody is able, so the names fall back to those who would have to sign in
  // again, and there is no end to give.
  expect(await readOfflineManagers()).toMatchObject({ names: ['Maya'], untilMs: null });
});
