/*
 * Checks that a saved order of areas shows at once, reaches the server in the order of saving,
 * waits while there is no connection, and is undone when refused.
 */
import { expect, test } from 'vitest';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { drain } from '../outbox/drain';
import { peekAreaOrder, refreshAreaOrder, saveAreaOrder } from './areaOrder';

const server = await startTillServer();

test('an order of areas shows at once, and without a connection the last one is sent later', async () => {
  const { shop } = await openShop(server);
  const { id } = shop.outlet;
  const onServer = async () => (await shop.owner.get(`/v1/outlets/${id}/area-order`)).body.order;
  // Not awaited, so that the second save begins while the first is on its way; the server must
  // still end with the second.
  const first = saveAreaOrder(id, ['dalam', 'teras']);
  expect(await saveAreaOrder(id, ['teras', 'dalam'])).toBe('saved');
  expect(await first).toBe('saved');
  expect(await onServer()).toEqual(['teras', 'dalam']);

  const mend = cutConnection(server);
  expect(await saveAreaOrder(id, ['dalam', 'teras'])).toBe('queued');
  expect(await saveAreaOrder(id, ['taman', 'dalam', 'teras'])).toBe('queued');
  // Of two waiting writes the later one counts.
  expect(peekAreaOrder(id)).toEqual(['taman', 'dalam', 'teras']);
  mend();
  // The server's is older than what still waits.
  await refreshAreaOrder(id);
  expect(peekAreaOrder(id)).toEqual(['taman', 'dalam', 'teras']);
  await drain();
  expect(await onServer()).toEqual(['taman', 'dalam', 'teras']);
});

test('a refused order is as it was before', async () => {
  const { shop } = await openShop(server);
  const { id } = shop.outlet;
  await saveAreaOrder(id, ['dalam']);
  await expect(saveAreaOrder(id, ['x'.repeat(99)])).rejects.toThrow();
  // The save rejects without waiting for the refresh that brings the old order back, hence the
  // polling.
  await expect.poll(() => peekAreaOrder(id)).toEqual(['dalam']);
});
