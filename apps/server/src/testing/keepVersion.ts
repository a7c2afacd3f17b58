// Keeps what shops have of a version that they receive, so that all later ones are tried with it:
//   npx tsx apps/server/src/testing/keepVersion.ts 2026-12-24
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { aSale } from './bills.ts';
import type { Client } from './client.ts';
import { furnish, newestIn } from './furnish.ts';
import {
  type Asker,
  askerOf,
  figuresIn,
  KEPT,
  type KeptRequest,
  type KeptRequests,
  routesToKeep,
} from './keptVersion.ts';
import { EXAMPLE_DAY, exampleRequest } from './requestsOf.ts';
import { startTestServer } from './startTestServer.ts';

const [version] = process.argv.slice(2);
if (!version) throw new Error('Name the version, such as by its day');

/** Where any text may stand. In other fields the tills send words of their own, which nobody can make up. */
const PLAIN = /ids?$|name|note|reason|body|message|label|ref$|token|serial|phone|order|round$/;
const hasMadeUpWord = (value: unknown, field = 'body'): boolean =>
  value && typeof value === 'object'
    ? Object.entries(value).some(([name, each]) => hasMadeUpWord(each, Array.isArray(value) ? field : name))
    : /^[0-9a-f]{8}-[0-9a-f-]{27}$/.test(String(value)) && !PLAIN.test(field);

const server = await startTestServer();
const shop = await furnish(server);
const devices = { cashier: shop.device('cashier'), kds: shop.device('kds'), cfd: shop.device('cfd') };
const askers: Record<Asker, Client> = { owner: shop.owner, ...devices };

const sale: KeptRequest = { method: 'POST', path: '/v1/sales', body: aSale(shop.outlet.id), by: 'owner' };
const { body: answer } = await shop.owner.post(sale.path, sale.body);

const requests: KeptRequest[] = [];
const today = new Date(Date.now() + 7 * 3_600_000).toISOString().slice(0, 10);
for (const route of routesToKeep()) {
  const example = exampleRequest(route, newestIn(server, shop.tenantId));
  // Reports of another day would tell nothing.
  const [path, body] = [example.path.replaceAll(EXAMPLE_DAY, today), example.body];
  if (hasMadeUpWord(body)) continue;
  const by = askerOf(route);
  server.store.statement('BEGIN').run();
  const { status, body: said } = await askers[by].send(route.method, path, body);
  server.store.statement('ROLLBACK').run();
  // What this version couldn't do either tells nothing of the next one.
  if (status === 400 || status === 404 || status >= 500) continue;
  // The clock goes on meanwhile.
  const { server_time: _now, ...figures } = figuresIn(route.method === 'GET' && status === 200 ? said : {});
  requests.push({ method: route.method, path, body, by, figures });
}

const folder = mkdtempSync(join(tmpdir(), 'meradin-kept-'));
const file = join(folder, 'shop.db');
server.store.statement(`VACUUM INTO '${file}'`).run();
mkdirSync(KEPT, { recursive: true });
writeFileSync(join(KEPT, `${version}.db.gz`), gzipSync(readFileSync(file), { level: 9 }));
rmSync(folder, { recursive: true });
const kept: KeptRequests = {
  madeAt: new Date().toISOString(),
  tenant: shop.tenantId,
  outlet: shop.outlet.id,
  askers: {
    owner: shop.owner.user.id,
    cashier: devices.cashier.deviceId,
    kds: devices.kds.deviceId,
    cfd: devices.cfd.deviceId,
  },
  unanswered: { request: sale, answer },
  requests,
};
writeFileSync(join(KEPT, `${version}.requests.json`), `${JSON.stringify(kept, null, 1)}\n`);
console.log(`${requests.length} requests`);
await server.close();
