import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { resources } from './resources.ts';
import { aSale, openTill } from './testing/bills.ts';
import { startTestServer, type TestServer } from './testing/startTestServer.ts';

const folder = mkdtempSync(join(tmpdir(), 'meradin-'));
let server: TestServer;
beforeAll(async () => {
  server = await startTestServer({ dataDir: folder });
});
afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});

test('a process of its own answers with what was sold just now, and refuses as the server does', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const today = businessToday(Date.now(), outletClock({}));
  const read = (from = today, who = shop.owner, more = '') =>
    who.get(`/v1/reports/sales?from=${from}&to=${today}${more}`);
  // On a busy machine the process may still be loading.
  while ((await read()).status === 503) await setImmediate();
  for (const sales of [1, 2]) {
    await till.post('/v1/sales', aSale(shop.outlet.id));
    expect((await read()).body.summary.transactions_count).toBe(sales);
  }
  const csv = await read(today, shop.owner, '&format=csv&projection=by_day');
  expect(csv.body).toContain(`${today},2,56000,56000`);
  const book = await read(today, shop.owner, '&format=xlsx');
  expect([book.status, String(book.body).slice(0, 2)]).toEqual([200, 'PK']);
  expect(await read('2020-01-01')).toMatchObject({ status: 422, body: { error: 'window_too_large' } });
  expect((await read(today, till)).status).toBe(403);
});

test('no till waits for a report', () => {
  const isLong = /^\/v1\/(reports|accounting|rental\/reports|dashboard\/figures)\b/;
  const inPlace = resources
    .flatMap(({ routes }) => routes)
    .filter(({ method, path, options }) => method === 'GET' && isLong.test(path) && !options.aside);
  expect(inPlace.map(({ path }) => path)).toEqual([]);
});
