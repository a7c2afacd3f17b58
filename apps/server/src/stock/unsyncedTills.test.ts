import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

test('whoever counts hears of a till that holds sales, or can no longer be reached', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const outlet_id = shop.outlet.id;
  const { deviceId: device_id } = till;
  const unsynced = async () =>
    (await shop.owner.get(`/v1/stock-counts?outlet_id=${outlet_id}`)).body.unsynced_tills;
  const tell = (unsent: number) => till.get('/v1/outlets', { 'X-Till': `${device_id} ${unsent}` });
  await tell(0);
  expect(await unsynced()).toEqual([]);
  await tell(3);
  expect(await unsynced()).toMatchObject([{ device_id, unsent: 3, silent_since: null }]);
  await tell(0);
  vi.useFakeTimers({ now: Date.now() + 600_000, toFake: ['Date'] });
  expect(await unsynced()).toMatchObject([{ device_id, unsent: 0, silent_since: expect.any(String) }]);
});
