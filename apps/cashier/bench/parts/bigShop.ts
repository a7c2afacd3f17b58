import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { addItem, changeItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { tenants } from '../../../server/src/core/identity';
import { createServer } from '../../../server/src/createServer';
import { openSampleBusiness, type SampleSignIns } from '../../../server/src/sample/openSampleBusiness';
import { addFaultSwitch } from '../../../server/src/testing/faults';

const ITEMS = 20_000;

/** The sample business on a server that lasts as long as this process. It also sells "Barang 1" to "Barang 20000". */
export async function openBigShop() {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  const server = createServer({ dataDir: folder, webDir: resolve(import.meta.dirname, '../../dist') });
  const { fail } = addFaultSwitch(server.app);
  await server.app.listen({ host: '127.0.0.1', port: 0 });
  const { store, settings } = server.services;
  let signIns: SampleSignIns | undefined;
  await openSampleBusiness(server.services, (made) => {
    signIns = made;
  });
  if (!signIns) throw new Error('The sample business has nobody who could sign in');

  const db = store.business(store.locate(tenants, {})[0]!);
  const addGoods = (number: number) => {
    const name_localized = { 'id-ID': `Barang ${number}`, 'en-US': `Thing ${number}` };
    const price = { unit_price_minor: 18_000 + number };
    const { id: item_id } = addItem(db, { name_localized, kind: 'good', is_sellable: true, ...price });
    db.insert(itemVariants, { item_id, ...price });
    return item_id;
  };
  const ids = store.transaction(() => Array.from({ length: ITEMS }, (_, index) => addGoods(index + 1)));

  return {
    url: settings.url,
    signIns,
    fail,
    /** Gives "Barang 1" to "Barang 10" another price. */
    reprice(unit_price_minor: number) {
      for (const id of ids.slice(0, 10)) changeItem(db, id, { unit_price_minor });
    },
  };
}
