/*
 * Takes one shop through the three answers of noWayBack, against a running till server. Each step
 * builds on the one before: online without a PIN, online once the server stores one, then offline
 * with nobody's PIN cached.
 */
import { afterEach, expect, test } from 'vitest';
import { pins } from '../../server/src/core/identity';
import { pairSelfFromSession } from '../api/device/pairing';
import { recordFetchOutcome, setForcedOffline } from '../api/online/onlineStatus';
import { setSession } from '../session/merchantSession';
import { anAccount } from '../session/shop.fixture';
import { enterAsOwner, signOut } from '../session/staffSession';
import { startTillServer } from '../testing/startTillServer';
import { noWayBack } from './cashierPinCheck';

const server = await startTillServer();
afterEach(async () => {
  setForcedOffline(false);
  await signOut();
});

test('no owner hands over a till that nobody could open again', async () => {
  const shop = await server.business();
  const account = anAccount(shop);
  await setSession(account);
  await pairSelfFromSession(shop.outlet.id);
  // An owner who comes in directly has shown no PIN, so noWayBack has to ask for the account's own
  // instead of passing at once.
  enterAsOwner(account);
  recordFetchOutcome(true);
  expect(await noWayBack()).toBe('guest.meja.tryNeedPin');

  shop.db.insert(pins, { id: shop.owner.user.id, hash: await server.hasher.pin.hash('2468') });
  expect(await noWayBack()).toBeUndefined();
  // The device has never seen it, so it can't check it alone.
  setForcedOffline(true);
  expect(await noWayBack()).toBe('meja.start.noPinOffline');
});
