import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { items, itemVariants } from '../src/catalog/itemRows.ts';
import { someGoods } from '../src/stock/goods.fixture.ts';
import { stockLevels, stockMoves } from '../src/stock/ledger.ts';
import { repeatRows } from '../src/testing/repeatRows.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../src/testing/startTestServer.ts';

const GOODS = 20;
const TIMES = 999;

let folder: string;
let server: TestServer;
let shop: TestBusiness;

/** A shop with 20,000 goods, of which a twentieth has run out. */
async function setup(): Promise<void> {
  folder = mkdtempSync(join(tmpdir(), 'bench-'));
  server = await startTestServer({ dataDir: folder });
  shop = await server.business();
  for (let at = 0; at < GOODS; at += 1) someGoods(shop, at * 10);
  const id = "id || '-' || n";
  const item_id = "item_id || '-' || n";
  const item_variant_id = "item_variant_id || '-' || n";
  repeatRows(server.store, TIMES, items, { id });
  repeatRows(server.store, TIMES, itemVariants, { id, item_id });
  repeatRows(server.store, TIMES, stockLevels, { id, item_variant_id });
  repeatRows(server.store, TIMES, stockMoves, { id, item_variant_id });
  server.store.measureTables();
}

async function teardown(): Promise<void> {
  await server.close();
  rmSync(folder, { recursive: true });
}

export const benches = [
  {
    name: 'stock: what is short among 20,000 goods, for the dashboard',
    limitMs: 100,
    setup,
    teardown,
    run: async () => {
      const { status, body } = await shop.owner.get('/v1/dashboard/attention');
      if (status !== 200 || body.stock.out !== TIMES + 1) throw new Error(`${status}: ${body.stock?.out}`);
    },
  },
];
