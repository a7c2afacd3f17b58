import { mkdtempSync, rmSync } from 'node:fs';
import { Agent, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  addItem,
  itemModifierGroups,
  itemVariants,
  modifierGroups,
  modifiers,
} from '../src/catalog/itemRows.ts';
import { signBearer } from '../src/core/bearer.ts';
import type { Db } from '../src/core/store/store.ts';
import { createServer, type Server } from '../src/createServer.ts';
import { openBusiness } from '../src/outlet/openBusiness.ts';

const agent = new Agent({ keepAlive: true, maxSockets: 1 });
let folder: string;
let server: Server;
let authorization: string;

async function setup(): Promise<void> {
  folder = mkdtempSync(join(tmpdir(), 'bench-'));
  server = createServer({ dataDir: folder });
  await server.app.listen({ port: 0 });
  const { store, keys } = server.services;
  const { db, owner } = openBusiness(store, {
    name: 'Kedai',
    outlet: { name: 'Tebet', vertical: 'fnb' },
    owner: { name: 'Ibu' },
  });
  const claims = { kind: 'account', sub: owner.id, session: 'bench', version: 1 } as const;
  authorization = `Bearer ${signBearer(keys.signing, claims).token}`;
  store.transaction(() => fillMenu(db, 5000));
}

async function teardown(): Promise<void> {
  await server.close();
  rmSync(folder, { recursive: true });
}

function fillMenu(db: Db, count: number): void {
  const group = {
    name_localized: { 'id-ID': 'Gula' },
    is_required: false,
    selection_min: 0,
    selection_max: 1,
  };
  const { id: group_id } = db.insert(modifierGroups, { ...group, display_order: 1 });
  for (const [i, name] of ['Sedikit', 'Tanpa'].entries()) {
    const option = { name_localized: { 'id-ID': name }, price_delta_minor: 0, display_order: i };
    db.insert(modifiers, { ...option, group_id });
  }
  for (let i = 0; i < count; i++) {
    const { id: item_id } = addItem(db, {
      name_localized: { 'id-ID': `Kopi susu gula aren ${i}`, 'en-US': `Palm sugar latte ${i}` },
      kind: 'menu_item',
      unit_price_minor: 18_000 + i,
      is_sellable: true,
      sku: `KSG-${i}`,
    });
    db.insert(itemVariants, { item_id, unit_price_minor: 18_000 + i });
    if (i % 5 === 0) db.insert(itemModifierGroups, { item_id, group_id });
  }
}

function read(path: string): Promise<void> {
  const { port } = server.app.server.address() as AddressInfo;
  return new Promise((resolve, reject) => {
    const sent = request({ agent, port, path, headers: { authorization } }, (answer) => {
      if (answer.statusCode !== 200) reject(new Error(`${path} answered ${answer.statusCode}`));
      answer.resume().on('end', resolve);
    });
    sent.on('error', reject).end();
  });
}

export const benches = [
  {
    name: 'read the menu of 5,000 items from the server',
    limitMs: 30,
    setup,
    teardown,
    run: () => read('/v1/items'),
  },
];
