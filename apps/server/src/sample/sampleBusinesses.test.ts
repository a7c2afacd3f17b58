import { rentalConfigGaps } from '@meradin/domain/rental/setup/configGaps';
import { rentalPajakStatus } from '@meradin/domain/rental/setup/pajakStatus';
import { afterAll, expect, test } from 'vitest';
import { tenants } from '../core/identity.ts';
import { createServer } from '../createServer.ts';
import { rentalConfigOf } from '../rental/configStore.ts';
import { rentalSessions } from '../rental/rows.ts';
import { sessionOf } from '../rental/session.ts';
import { openSampleBusinesses, type SampleSignIns } from './openSampleBusiness.ts';

const server = createServer({ testing: true });
afterAll(() => server.close());

test('a new data file has a café, a shop, a laundry, and a hall that rents at every hour', async () => {
  let signIns: SampleSignIns[] = [];
  await openSampleBusinesses(server.services, (made) => {
    signIns = made;
  });
  expect(signIns.map(({ name }) => name)).toEqual([
    'Kopi Serambi',
    'Senja Biliar & Karaoke',
    'Toko Serambi',
    'Cuci Melati',
  ]);

  const { store } = server.services;
  const db = store
    .locate(tenants, {})
    .map((id) => store.business(id))
    .find((each) => rentalConfigOf(each).feature_enabled)!;
  const config = rentalConfigOf(db);
  expect(config.units).toHaveLength(11);
  expect(rentalConfigGaps(config)).toEqual([]);
  const { id } = config.outlets[0]!;
  expect(rentalPajakStatus(config, id)).toEqual({ kind: 'collecting', minBp: 1_000, maxBp: 4_000 });
  const sold = config.packages.find(({ name }) => name.includes('es teh'));
  expect(sold?.items).toMatchObject([{ qty: 2 }]);
  const status = db.list(rentalSessions).map((session) => sessionOf(db, session).status);
  expect(status).toEqual(['running', 'running', 'stopped']);
});
