import { afterEach, expect, test, vi } from 'vitest';
import { startTillServer } from '../../testing/startTillServer';
import { cachePinInBackground } from '../pinCache';
import { openShop } from '../shop.fixture';
import { readOfflineManagers } from './offlineManagers';

const server = await startTillServer();
afterEach(() => vi.useRealTimers());

test('a manager’s PIN approves for a day without the server, and the manager is named after that', async () => {
  const { person } = await openShop(server);
  cachePinInBackground({ staffId: person.id, staffName: 'Maya', staffRole: 'Manajer', pin: '1234' });
  await vi.waitFor(async () => expect((await readOfflineManagers()).names).toEqual(['Maya']));
  expect((await readOfflineManagers()).untilMs).toBeGreaterThan(Date.now());
  vi.useFakeTimers({ now: Date.now() + 25 * 3_600_000, toFake: ['Date'] });
  expect(await readOfflineManagers()).toMatchObject({ names: ['Maya'], untilMs: null });
});
