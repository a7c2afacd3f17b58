import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { keysOf } from '../core/keys.ts';
import { resources } from '../resources.ts';
import type { Client } from './client.ts';
import { newestIn } from './furnish.ts';
import {
  type Asker,
  askerOf,
  figuresIn,
  KEPT,
  type KeptRequest,
  keptRequests,
  keptVersions,
  routesToKeep,
} from './keptVersion.ts';
import { exampleRequest } from './requestsOf.ts';
import { startTestServer, type TestServer } from './startTestServer.ts';

let folder: string;
let server: TestServer | undefined;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'meradin-kept-'));
});
afterEach(async () => {
  await server?.close();
  vi.useRealTimers();
  rmSync(folder, { recursive: true });
});

/** Starts this version with the data of a former one, on the day on which that was kept. */
async function open(version: string) {
  const kept = keptRequests(version);
  const { tenant, outlet, askers } = kept;
  keysOf(folder);
  writeFileSync(join(folder, 'meradin.db'), gunzipSync(readFileSync(join(KEPT, `${version}.db.gz`))));
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(kept.madeAt) });
  // A shop's server drops what it doesn't know any more. With these named, no other thread reads by a clock of its own.
  server = await startTestServer({ dataDir: folder, resources, settings: { refuseUnknown: false } });
  const { client, signIn, store } = server;
  const device = (sub: string) => client({ kind: 'device', sub, tenant, outlet }, tenant);
  const people: Record<Asker, Client> = {
    owner: signIn(askers.owner, tenant),
    cashier: device(askers.cashier),
    kds: device(askers.kds),
    cfd: device(askers.cfd),
  };
  /** Undoes whatever it did. */
  const ask = async ({ method, path, body, by }: KeptRequest) => {
    if (COUNTED.test(path)) return people[by].send(method, path, body);
    store.statement('BEGIN').run();
    try {
      return await people[by].send(method, path, body);
    } finally {
      store.statement('ROLLBACK').run();
    }
  };
  return { kept, ask, findId: newestIn(server, tenant) };
}

/** How many messages went out is counted beside what may be undone. */
const COUNTED = /\/(invitations|rental\/approvals)\b/;

test.each(keptVersions())('a shop of %s goes on with this version', async (version) => {
  const { kept, ask, findId } = await open(version);
  const faults: string[] = [];
  for (const request of kept.requests) {
    const { status, body } = await ask(request);
    const name = `${request.method} ${request.path}`;
    if (status === 400 || status === 404 || status >= 500) faults.push(`${name}: ${status} ${body?.error}`);
    const now = figuresIn(body);
    for (const [field, sum] of Object.entries(request.figures ?? {})) {
      if (now[field] !== sum) faults.push(`${name}: ${field} was ${sum}, and is ${now[field]}`);
    }
  }
  // What was added since reads the old data, too.
  for (const route of routesToKeep().filter(({ method }) => method === 'GET')) {
    const { path } = exampleRequest(route, findId);
    const { status } = await ask({ method: 'GET', path, by: askerOf(route) });
    if (status >= 500) faults.push(`GET ${path}: ${status}`);
  }
  expect(faults).toEqual([]);
  const { request, answer } = kept.unanswered;
  expect((await ask(request)).body).toEqual(answer);
});
