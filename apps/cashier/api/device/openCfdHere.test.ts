/*
 * Runs the opening of the customer display against a test server, with a plain object in place of
 * a browser tab. One test goes through three outcomes in turn: opened, blocked and offline.
 */
import { expect, test, vi } from 'vitest';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { openCfdHere } from './customerDisplay';

const server = await startTillServer();
const aTab = () => ({ location: { href: '' }, close: vi.fn() });

test('the display opens in its tab with a code that pairs it; without a code no tab stays', async () => {
  const { shop } = await openShop(server);
  const tab = aTab();
  const never = () => Promise.reject(new Error('no tab'));
  expect(await openCfdHere(shop.outlet.id, () => tab, never)).toBe('opened');
  const code = new URL(tab.location.href).searchParams.get('code');
  // The code is taken from the tab's address and redeemed for real, so an address with a useless
  // code fails here.
  const paired = await fetch(`${server.url}/v1/devices/pair`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ pairing_code: code }),
  });
  expect(await paired.json()).toMatchObject({ device_kind: 'cfd', outlet_id: shop.outlet.id });

  expect(await openCfdHere(shop.outlet.id, () => null, never)).toBe('blocked');
  const lost = aTab();
  // Nine times, so that repeated requests lose their answer, too.
  server.fail('/v1/devices/pairing-codes', { dropAnswer: true }, { times: 9 });
  expect(await openCfdHere(shop.outlet.id, () => lost, never)).toBe('offline');
  // The tab was already there when the code failed to come, so it has to be closed again.
  expect(lost.close).toHaveBeenCalledOnce();
});
