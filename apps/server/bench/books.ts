import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { orderItems, orders, payments } from '../src/bills/rows.ts';
import { someGoods } from '../src/stock/goods.fixture.ts';
import { stockMoves } from '../src/stock/ledger.ts';
import { aLine, anOrder, aSale, openTill } from '../src/testing/bills.ts';
import { repeatRows } from '../src/testing/repeatRows.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../src/testing/startTestServer.ts';

const SALES = 200_000;
const SECONDS_BETWEEN = 316;
const INGREDIENTS = 5;
const OPEN_BILLS = 10;
const today = businessToday(Date.now(), outletClock({}));

let folder: string;
let server: TestServer;
let shop: TestBusiness;
let item: string;

/** Two years of a busy café, each sale of which takes five things from their shelves. */
async function setup(): Promise<void> {
  folder = mkdtempSync(join(tmpdir(), 'bench-'));
  server = await startTestServer({ dataDir: folder });
  shop = await server.business();
  const till = await openTill(shop);
  const lines = Array.from({ length: INGREDIENTS }, () => {
    const goods = someGoods(shop, 1_000_000);
    item = goods.item.id;
    return aLine({ item_id: item, item_variant_id: goods.id, is_open_item: false });
  });
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines }));
  const at = `STRFTIME('%Y-%m-%dT%H:%M:%fZ', 'now', '-' || (n * ${SECONDS_BETWEEN}) || ' seconds')`;
  const id = "id || '-' || n";
  const order_id = "order_id || '-' || n";
  const { store } = server;
  repeatRows(store, SALES, orders, {
    id,
    opened_at: at,
    closed_at: at,
    updated_at: at,
    sold_shift_id: 'NULL',
  });
  repeatRows(store, SALES, orderItems, { id, order_id, stock_line_id: id });
  repeatRows(store, SALES, payments, { id, order_id, processed_at: at, shift_id: 'NULL' });
  repeatRows(store, SALES, stockMoves, { id, at, kind: "'sold'", source_id: "source_id || '-' || n" });
  for (let bill = 0; bill < OPEN_BILLS; bill += 1)
    await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }));
  store.measureTables();
}

async function teardown(): Promise<void> {
  await server.close();
  rmSync(folder, { recursive: true });
}

async function read(path: string): Promise<void> {
  const { status } = await shop.owner.get(path);
  if (status !== 200) throw new Error(`${path}: ${status}`);
}

const about = { setup, teardown };
const month = `from=${addDays(today, -30)}&to=${today}`;

export const benches = [
  {
    name: 'profit and loss of a month, beside two million moves of goods and ten open bills',
    limitMs: 3_000,
    ...about,
    run: () => read(`/v1/accounting/pl?${month}`),
  },
  {
    name: 'balance sheet beside them',
    limitMs: 15_000,
    ...about,
    run: () => read(`/v1/accounting/balance-sheet?as_of=${today}`),
  },
  {
    name: 'where an item is used, beside them',
    limitMs: 100,
    ...about,
    run: () => read(`/v1/items/${item}/usage`),
  },
];
