import { mkdtempSync, rmSync } from 'node:fs';
import { Agent, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { signBearer } from '../src/core/bearer.ts';
import { resource } from '../src/core/resource.ts';
import { table } from '../src/core/store/table.ts';
import { createServer, type Server } from '../src/createServer.ts';
import { openBusiness } from '../src/outlet/openBusiness.ts';

const Article = Type.Object({
  id: Id,
  name: Type.String(),
  names: Type.Record(Type.String(), Type.String()),
  category_id: Nullable(IdOf('categories')),
  sku: Type.String(),
  barcode: Nullable(Type.String()),
  price: Type.Integer(),
  cost: Type.Integer(),
  unit: Type.String(),
  sold_out: Type.Boolean(),
  tax: Type.String(),
  archived_at: Nullable(Time),
  created_at: Time,
  updated_at: Time,
});
const articles = table('bench_articles', Article);
const notes = table('bench_notes', Type.Object({ id: Id, text: Type.String(), created_at: Time }));

const who = { everybody: 'A measurement.' };
const routes = resource('bench', (route) => {
  route.get('/v1/articles', { who }, ({ db }) => ({ articles: db.list(articles) }));
  route.post('/v1/notes', { who, body: Type.Object({ text: Type.String() }) }, ({ db, body }) =>
    db.insert(notes, body),
  );
});

const agent = new Agent({ keepAlive: true, maxSockets: 1 });
let folder: string;
let server: Server;
let port: number;
let authorization: string;

/** On a disk, as in a shop: a write counts once it would survive a power cut. */
async function setup(): Promise<void> {
  folder = mkdtempSync(join(tmpdir(), 'bench-'));
  server = createServer({ dataDir: folder, resources: [routes] });
  await server.app.listen({ port: 0 });
  port = (server.app.server.address() as AddressInfo).port;
  const { store, keys } = server.services;
  const { db, owner } = openBusiness(store, {
    name: 'Toko',
    outlet: { name: 'Tebet', vertical: 'retail' },
    owner: { name: 'Ibu' },
  });
  const claims = { kind: 'account', sub: owner.id, session: 'bench', version: 1 } as const;
  authorization = `Bearer ${signBearer(keys.signing, claims).token}`;
  store.transaction(() => {
    for (let i = 0; i < 5000; i++) {
      const name = `Kopi susu gula aren ${i}`;
      db.insert(articles, {
        name,
        names: { 'id-ID': name },
        sku: `KSG-${i}`,
        price: 18_000 + i,
        cost: 7_000,
        unit: 'pcs',
        sold_out: i % 50 === 0,
        tax: 'PB1',
      });
    }
  });
}

async function teardown(): Promise<void> {
  await server.close();
  rmSync(folder, { recursive: true });
}

function send(method: string, path: string, body?: object): Promise<void> {
  const headers = { authorization, 'content-type': 'application/json' };
  return new Promise((resolve, reject) => {
    const sent = request({ agent, port, method, path, headers }, (answer) => {
      if (answer.statusCode !== 200) reject(new Error(`${path} answered ${answer.statusCode}`));
      answer.resume().on('end', resolve);
    });
    sent.on('error', reject).end(body && JSON.stringify(body));
  });
}

export const benches = [
  {
    name: 'read a list of 5,000 items from the server',
    limitMs: 30,
    setup,
    teardown,
    run: () => send('GET', '/v1/articles'),
  },
  {
    name: 'send 1,000 small writes over one connection',
    limitMs: 1000,
    setup,
    teardown,
    run: async () => {
      for (let i = 0; i < 1000; i++) {
        await send('POST', '/v1/notes', { text: 'Tanpa gula', client_event_id: crypto.randomUUID() });
      }
    },
  },
];
