/*
 * Checks against a test server that reading later weeks leaves today's classes in the cache.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { expect, test } from 'vitest';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { peekClassDays, refreshClassWeek } from './classes';

const server = await startTillServer();

test('whoever looks weeks ahead still has today’s classes without a connection', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['kelas_jadwal'] });
  const today = new Date().toISOString().slice(0, 10);
  // The weeks start 0, 7, 14 and 21 days from today and are read in turn, so each merges with the
  // former ones.
  for (const weeks of [0, 1, 2, 3]) await refreshClassWeek(shop.outlet.id, addDays(today, weeks * 7));
  expect(peekClassDays(shop.outlet.id)).toHaveProperty(today);
});
