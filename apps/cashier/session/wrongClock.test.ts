import { afterEach, expect, test, vi } from 'vitest';
import { shifts } from '../../server/src/shift/shiftRows';
import { apiFetch } from '../api/http/client';
import { getPairedDeviceId } from '../api/http/pairedDevice';
import { clockNow, timeOfPunch } from '../api/http/serverClock';
import { drain } from '../api/outbox/drain';
import { loadLists } from '../api/outbox/queue/lists';
import { enqueue } from '../api/outbox/queue/queue';
import { newWrite, writtenAt } from '../api/write/newWrite';
import { recordCheckin } from '../membership/door/recordCheckin';
import { startTillServer } from '../testing/startTillServer';
import { isManagerOverrideValid } from './approval/isManagerOverrideValid';
import { readSession } from './merchantSession';
import { hasLiveCachedPin, verifyOfflinePin } from './pinCache';
import { openShop } from './shop.fixture';
import { signInWith } from './signInWith';
import { loadSession } from './staffSession';

const DAY_MS = 86_400_000;

const server = await startTillServer();
afterEach(() => {
  vi.useRealTimers();
});

/** The device's clock jumps, and the server answers once more before the connection is gone. */
async function jump(days: number) {
  const now = Date.now();
  vi.useFakeTimers({ toFake: ['Date'], now: now + days * DAY_MS });
  // The server runs in the same process: its clock must stay.
  const real = new Date(now).toISOString();
  const { noteServerClock } = await import('../api/http/serverClock');
  noteServerClock({ headers: { get: () => real } });
  return now;
}

test.each([30, -2000])('a clock that is %i days off signs nobody out and refuses no PIN', async (days) => {
  const { person } = await openShop(server);
  await signInWith(person, '1234');
  await vi.waitFor(async () => expect(await hasLiveCachedPin(person.id)).toBe(true));
  const now = await jump(days);
  expect(await readSession()).not.toBeNull();
  expect(await loadSession()).toMatchObject({ staffName: 'Sari' });
  expect(await verifyOfflinePin(person.id, '1234')).toBe(true);
  expect(isManagerOverrideValid({ expiresAt: new Date(now + 60_000).toISOString() })).toBe(true);
  const came = { outletId: 'depok', deviceId: 'till', customerId: 'rina', shownJudged: 'ok' };
  const id = await recordCheckin({ ...came, decision: 'in' });
  const checkin = loadLists().queue.find(({ clientEventId }) => clientEventId === id) as { at: string };
  for (const at of [writtenAt(), timeOfPunch(), checkin.at]) {
    expect(Math.abs(Date.parse(at) - now)).toBeLessThan(60_000);
  }
});

test('a tablet that wakes up in 2020 without a connection goes on where it was', async () => {
  await openShop(server);
  await apiFetch('/v1/users');
  const before = Date.now();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2020-01-01T00:00:00Z') });
  expect(before - clockNow()).toBeLessThan(60_000);
  // Nobody knows when somebody came to work, and the server has to see that.
  expect(timeOfPunch()).toMatch(/^20(19|20)-/);
});

test('what is written while nobody knows the time counts from when it arrives', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  await enqueue({
    ...newWrite(),
    kind: 'openShift',
    enqueuedAt: '2020-01-01T00:10:00.000Z',
    clientCreatedAt: new Date(Date.now() - 10 * 3_600_000).toISOString(),
    timeLost: true,
    localShiftId: 'shift-local-morning',
    body: {
      outlet_id: shop.outlet.id,
      device_id: getPairedDeviceId()!,
      cashier_user_id: person.id,
      opening_float: 50_000,
    },
  });
  await drain({ sendWhileOffline: true });
  const [shift] = shop.db.list(shifts);
  expect(Date.now() - Date.parse(shift!.opened_at)).toBeLessThan(60_000);
});
