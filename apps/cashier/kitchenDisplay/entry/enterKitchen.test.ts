import { beforeEach, expect, test } from 'vitest';
import { devices } from '../../../server/src/core/identity';
import { outlets } from '../../../server/src/outlet/outlets';
import { getKitchenToken } from '../../api/http/tokens';
import { leaveForKitchen } from '../../session/gate/leaveForKitchen';
import { getSession } from '../../session/merchantSession';
import { openShop } from '../../session/shop.fixture';
import { cartKeepers } from '../../session/workplace/unfinishedCarts';
import { currentPhase, enterPhase } from '../../shell/boot/rootState';
import { startTillServer } from '../../testing/startTillServer';
import { exitKitchenMode, loadKitchenPairing } from '../kitchenPairing';
import { enterKitchen } from './enterKitchen';

const server = await startTillServer();

let begunOrders = false;
cartKeepers.push({ has: () => begunOrders, clear: () => {} });
beforeEach(() => enterPhase('in'));

test('a till goes to the kitchen only when nothing of its own is left behind', async () => {
  const { shop } = await openShop(server);
  const { outlet, db } = shop;
  const displays = () => db.list(devices, { device_kind: 'kds', removed_at: null });

  begunOrders = true;
  expect(await enterKitchen(outlet, leaveForKitchen)).toBe('unfinished_carts');
  begunOrders = false;
  const mend = server.fail(/shifts\/active/, { status: 503 });
  expect(await enterKitchen(outlet, leaveForKitchen)).toBe('shift_unknown');
  mend();
  expect(db.get(outlets, outlet.id).uses_kds).toBeFalsy();

  expect(await enterKitchen(outlet, leaveForKitchen)).toBeNull();
  expect([currentPhase(), await getSession(), displays().length]).toEqual(['kitchen', null, 1]);
  expect(await loadKitchenPairing()).toMatchObject({ outletId: outlet.id });
  await exitKitchenMode();
});

test('a till that can’t sign out stays a till, and leaves no display behind', async () => {
  const { shop } = await openShop(server);
  const stuck = () => Promise.reject(new Error('storage'));
  expect(await enterKitchen(shop.outlet, stuck)).toBe('signout_failed');
  expect([currentPhase(), getKitchenToken(), await loadKitchenPairing()]).toEqual(['in', null, null]);
  await expect.poll(() => shop.db.list(devices, { device_kind: 'kds', removed_at: null })).toEqual([]);
});
