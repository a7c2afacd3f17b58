/*
 * Fires several changes of one outlet without waiting, against a real test server, and checks what
 * the settings show before the answers, what the server holds after them, and that a refusal hits
 * only its own caller.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { outletChanges, withChanges } from './outletChanges';
import { patchOutlet, peekCachedOutlets, putOutletModule, refreshOutletsCache } from './outlets';

const server = await startTillServer();

test('of two quick choices the last one counts, shows at once, and a refused one is nobody else’s', async () => {
  const { shop } = await openShop(server);
  await refreshOutletsCache();
  const outlet = (): Outlet => peekCachedOutlets()![0]!;
  const { id } = outlet();
  const shown = () => withChanges(outlet(), outletChanges.get()[id]);

  // Already on its way when the others are called, so nothing merges into it. The four others
  // after `first` make two more requests: one with the fields, where 'none' replaces
  // 'nearest_100', and one for the module.
  const refused = patchOutlet(id, { name: '' });
  const first = patchOutlet(id, { rounding_strategy: 'nearest_100' });
  const table = patchOutlet(id, { table_first: true });
  const book = putOutletModule(id, 'buku_menu', true);
  const noBook = putOutletModule(id, 'buku_menu', false);
  const last = patchOutlet(id, { rounding_strategy: 'none' });
  expect(shown()).toMatchObject({ rounding_strategy: 'none', table_first: true, modules: [] });
  expect(outlet().rounding_strategy).toBe('none');
  await expect(refused).rejects.toMatchObject({ body: { error: 'outlet_name_required' } });
  await Promise.all([first, table, book, noBook, last]);
  expect((await shop.owner.get('/v1/outlets')).body.outlets[0]).toMatchObject({
    name: shop.outlet.name,
    rounding_strategy: 'none',
    table_first: true,
    modules: [],
  });
  // Answered changes have left the list, so nothing is laid over the cached outlet any more.
  expect(shown()).toEqual(outlet());
});
