/*
 * Checks when `registerPushToken` sends something, what it sends and what it answers. The server,
 * the pairing and the push service are mocked, but the storage isn't, so what one call notes there
 * decides what the next one does. Each test therefore begins without a time of registration,
 * paired with the same outlet and given the same token.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { getPairing } from '../api/device/pairing';
import { apiSend } from '../api/http/client';
import { deleteSync, setStringSync } from '../api/storage/fastStorage';
import { push } from '../platform/push';
import { registerPushToken } from './pushToken';

vi.mock('../api/http/client');
vi.mock('../api/http/serverAddress', () => ({ isApiConfigured: () => true }));
vi.mock('../api/device/pairing', () => ({ getPairing: vi.fn() }));
vi.mock('../platform/push', () => ({ push: { isAvailable: () => true, token: vi.fn() } }));

const REGISTERED_AT = 'meradin.cashier.push.registeredAt.v1';
const HOUR = 3_600_000;
/**
 * The bodies alone: a call's arguments are method, path and body.
 */
const sent = () => vi.mocked(apiSend).mock.calls.map(([, , body]) => body);
const pairWith = (outletId: string) =>
  vi.mocked(getPairing).mockReturnValue({ outletId, deviceId: 'd', tenantId: 't', token: 'x' });

beforeEach(() => {
  vi.mocked(apiSend).mockReset();
  vi.mocked(push.token).mockResolvedValue('token-1');
  // The outlet and address noted beside it may stay: without a time they aren't consulted, and the
  // next call sends.
  deleteSync(REGISTERED_AT);
  pairWith('outlet-1');
});

test('registers once a day, and at once for another outlet or address', async () => {
  expect(await registerPushToken()).toBe(true);
  // True again without sending, since the time is fresh and outlet and token are the same.
  expect(await registerPushToken()).toBe(true);
  expect(sent()).toEqual([{ expo_push_token: 'token-1', platform: 'android', outlet_id: 'outlet-1' }]);

  // The noted pair is `outlet-1 token-1`. A change of either half makes it differ, so both are
  // sent within the same day.
  pairWith('outlet-2');
  await registerPushToken();
  vi.mocked(push.token).mockResolvedValue('token-2');
  await registerPushToken();
  expect(sent().slice(1)).toMatchObject([{ outlet_id: 'outlet-2' }, { expo_push_token: 'token-2' }]);

  await registerPushToken({ force: true });
  setStringSync(REGISTERED_AT, String(Date.now() - 25 * HOUR));
  await registerPushToken();
  setStringSync(REGISTERED_AT, 'kemarin');
  await registerPushToken();
  // Three from above, then one that was forced, one after 25 hours, and one because 'kemarin' is
  // no number: its age is NaN, which fails every comparison.
  expect(sent()).toHaveLength(6);
});

test('a till without an outlet says nothing of one', async () => {
  vi.mocked(getPairing).mockReturnValue(null);
  await registerPushToken();
  // `toEqual` passes over keys that are undefined, which is what `outlet_id` is without a pairing.
  expect(sent()).toEqual([{ expo_push_token: 'token-1', platform: 'android' }]);
});

test('a failure is tried again at the next call', async () => {
  // Only the first sending fails. The time is noted after a sending that worked, so this one
  // leaves none behind.
  vi.mocked(apiSend).mockRejectedValueOnce(new Error('no connection'));
  expect(await registerPushToken()).toBe(false);
  expect(await registerPushToken()).toBe(true);
  expect(sent()).toHaveLength(2);
});

test('nothing is sent for whoever wants no notices', async () => {
  vi.mocked(push.token).mockResolvedValue(null);
  // False because nothing was registered lately; with a fresh time, a missing token would still
  // give true.
  expect(await registerPushToken()).toBe(false);
  expect(sent()).toEqual([]);
});
