/*
 * Registers one device token for two businesses in turn, over HTTP, and then looks into the
 * server's table to see who still has it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { pushTokens } from './pushTokens.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('a device that moves to another business is told nothing more by the old one', async () => {
  const [one, other] = [await server.business(), await server.business()];
  const register = (shop: typeof one, outletId = shop.outlet.id) =>
    shop.owner.post('/v1/devices/push-token', {
      expo_push_token: 'device-1',
      platform: 'android',
      outlet_id: outletId,
    });
  await register(one);
  // The outlet is looked up within the caller's own business, so another's isn't found.
  expect((await register(other, one.outlet.id)).status).toBe(404);
  expect((await register(other)).status).toBe(204);
  // The list must match in length too: a leftover row of the first business would fail here.
  expect(server.store.server.list(pushTokens)).toMatchObject([
    { id: 'device-1', business_id: other.tenantId, outlet_id: other.outlet.id },
  ]);
});
