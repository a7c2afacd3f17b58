import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { performance } from 'node:perf_hooks';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { orderItems, orders, payments } from '../src/bills/rows.ts';
import { aSale, openTill } from '../src/testing/bills.ts';
import { repeatRows } from '../src/testing/repeatRows.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../src/testing/startTestServer.ts';

const SALES = 200_000;
const SECONDS_BETWEEN = 473;
const today = businessToday(Date.now(), outletClock({}));

let folder: string;
let server: TestServer;
let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;

/** Three years of a busy café: copies of one sale, each some minutes before the last. */
async function setup(): Promise<void> {
  folder = mkdtempSync(join(tmpdir(), 'bench-'));
  server = await startTestServer({ dataDir: folder });
  shop = await server.business();
  till = await openTill(shop);
  await till.post('/v1/sales', aSale(shop.outlet.id));
  const at = `STRFTIME('%Y-%m-%dT%H:%M:%fZ', 'now', '-' || (n * ${SECONDS_BETWEEN}) || ' seconds')`;
  const id = "id || '-' || n";
  const order_id = "order_id || '-' || n";
  repeatRows(server.store, SALES, orders, {
    id,
    opened_at: at,
    closed_at: at,
    updated_at: at,
    sold_shift_id: 'NULL',
  });
  repeatRows(server.store, SALES, orderItems, { id, order_id, stock_line_id: id });
  repeatRows(server.store, SALES, payments, { id, order_id, processed_at: at, shift_id: 'NULL' });
  await read(1);
}

async function teardown(): Promise<void> {
  await server.close();
  rmSync(folder, { recursive: true });
}

const read = (days: number) =>
  shop.owner.get(`/v1/reports/sales?from=${addDays(today, 1 - days)}&to=${today}`);

export const benches = [
  { name: 'report today’s sales beside 200,000 others', limitMs: 100, setup, teardown, run: () => read(1) },
  { name: 'report 90 days of them', limitMs: 1_500, setup, teardown, run: () => read(90) },
  {
    name: 'sell while somebody reads those 90 days',
    limitMs: 50,
    setup,
    teardown,
    run: async () => {
      const report = read(90);
      const start = performance.now();
      await till.post('/v1/sales', aSale(shop.outlet.id));
      const taken = performance.now() - start;
      await report;
      return taken;
    },
  },
];
