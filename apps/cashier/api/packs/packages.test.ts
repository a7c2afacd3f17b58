/*
 * Checks against a started server how the till's own count of used sessions meets the server's
 * list. A package is sold, then one use of it, and the list is read before the till takes off that
 * same use. The till has to end at the server's count, not one below it.
 */
import { expect, test } from 'vitest';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { cacheUsedSessions, peekPackages, refreshPackages } from './packages';

const server = await startTillServer();

test('a session that was used counts once, also when the list says so before the sale is answered', async () => {
  const { shop } = await openShop(server, { vertical: 'service' });
  const till = await openTill(shop);
  const { thePackage, aUse, training } = aPackage(shop.db);
  const sale = { vertical: 'service', customer_id: aCustomer(shop.db) } as const;
  const sell = (lines: ReturnType<typeof thePackage>[]) =>
    till.post('/v1/sales', aSale(shop.outlet.id, { ...sale, lines }));
  const left = () => peekPackages(shop.outlet.id)?.lots.map(({ contents }) => contents[0]!.sessions_left);
  await sell([thePackage()]);
  await refreshPackages(shop.outlet.id);
  const lotId = peekPackages(shop.outlet.id)!.lots[0]!.lot_id;
  expect((await sell([aUse({ lot_id: lotId })])).status).toBe(200);
  await refreshPackages(shop.outlet.id);
  // The list read just before has this use already, so the copy goes from 9 to 8 for a moment,
  // until the read at the end of this call brings back the server's 9.
  await cacheUsedSessions(shop.outlet.id, [{ lotId, itemId: training }]);
  expect(left()).toEqual([9]);
});
