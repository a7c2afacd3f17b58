import fs, {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from '@photostructure/sqlite';
import Type from 'typebox';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Store } from './store.ts';
import { table } from './table.ts';

const mugs = table(
  'mugs',
  Type.Object({
    id: Type.String(),
    title: Type.String(),
    price: Type.Integer(),
    kind: Type.String({ default: 'plain' }),
    marks: Type.Array(Type.String()),
    sold: Type.Boolean({ default: true }),
  }),
  {
    unique: [['title']],
    renamed: { title: 'label' },
    gone: ['saucer'],
    steps: { 'prices in rupiah, not in thousands': 'UPDATE mugs SET price = price * 1000' },
  },
);

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'store-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('opens the data file of an older version and loses nothing', () => {
  const file = join(folder, 'old.db');
  const old = new DatabaseSync(file);
  old.exec(`
    CREATE TABLE mugs (tenant_id TEXT NOT NULL, id TEXT, label TEXT, price INTEGER, glaze TEXT, UNIQUE (tenant_id, id));
    CREATE UNIQUE INDEX core_unique_mugs_price ON mugs (tenant_id, price);
    INSERT INTO mugs VALUES ('a', '1', 'Batik', 45, 'matt');
  `);
  old.close();

  const expected = { id: '1', title: 'Batik', price: 45_000, kind: 'plain', marks: [], sold: true };
  for (const _start of ['first', 'second']) {
    const store = new Store(file);
    expect(store.business('a').list(mugs)).toEqual([expected]);
    store.close();
  }

  const store = new Store(file);
  // A new file, and one that this version has changed before, need no copy.
  expect(existsSync(join(folder, 'copies'))).toBe(false);
  const { id: _id, ...mug } = expected;
  store.business('a').insert(mugs, { ...mug, title: 'Polos' });
  expect(() => store.business('a').insert(mugs, mug)).toThrow(/UNIQUE/);
  store.close();
  const raw = new DatabaseSync(file);
  expect(raw.prepare("SELECT glaze FROM mugs WHERE id = '1'").get()).toMatchObject({ glaze: 'matt' });
  raw.close();
});

test('leaves an older data file as it was when a step fails', () => {
  const file = join(folder, 'old.db');
  const old = new DatabaseSync(file);
  old.exec(`
    CREATE TABLE mugs (tenant_id TEXT NOT NULL, id TEXT, label TEXT, price INTEGER, UNIQUE (tenant_id, id));
    INSERT INTO mugs VALUES ('a', '1', 'Batik', 45), ('a', '2', 'Batik', 50);
  `);
  old.close();
  expect(() => new Store(file)).toThrow(/UNIQUE/);
  const raw = new DatabaseSync(file);
  expect(raw.prepare('SELECT label, price FROM mugs').all()).toMatchObject([{ price: 45 }, { price: 50 }]);
  raw.close();
});

test('leaves the file of a newer version alone', () => {
  const file = join(folder, 'newer.db');
  new Store(file).close();
  const raw = new DatabaseSync(file);
  const rememberField = (field: string) =>
    raw.exec(`UPDATE core_schema SET value = json_insert(value, '$[#]', '${field}') WHERE name = 'fields';
      UPDATE core_schema SET value = 'another' WHERE name = 'version'`);
  rememberField('mugs.saucer');
  new Store(file).close();

  rememberField('mugs.lid');
  raw.exec('CREATE INDEX core_index_mugs_lid ON mugs (price)');
  const content = () =>
    ['sqlite_master', 'core_schema'].map((table) => raw.prepare(`SELECT * FROM ${table}`).all());
  const before = content();
  expect(() => new Store(file)).toThrow("a newer Meradin has written it, and this one doesn't know mugs.lid");
  expect(content()).toEqual(before);
  raw.close();
});

test('keeps copies that can be started with before it changes a file, the last three', () => {
  const file = join(folder, 'meradin.db');
  writeFileSync(join(folder, 'keys.json'), 'keys');
  new Store(file).close();
  const copies = () => readdirSync(join(folder, 'copies'));
  // The power failed while an earlier one was made.
  mkdirSync(join(folder, 'copies', '2026-01-01.part'), { recursive: true });
  for (let update = 0; update < 4; update++) {
    const raw = new DatabaseSync(file);
    raw.exec(`INSERT INTO mugs (tenant_id, id, title) VALUES ('a', '${update}', 'Mug ${update}');
      UPDATE core_schema SET value = 'older' WHERE name = 'version'`);
    raw.close();
    new Store(file).close();
  }
  expect(copies()).toHaveLength(3);
  expect(copies().filter((name) => name.endsWith('.part'))).toEqual([]);
  const last = join(folder, 'copies', copies().at(-1)!);
  expect(readFileSync(join(last, 'keys.json'), 'utf8')).toBe('keys');
  const copied = new Store(join(last, 'meradin.db'));
  expect(copied.business('a').list(mugs)).toHaveLength(4);
  copied.close();
});

test('an update waits while Windows moves no copy, since a virus scanner reads it', () => {
  const file = join(folder, 'meradin.db');
  new Store(file).close();
  const raw = new DatabaseSync(file);
  raw.exec("UPDATE core_schema SET value = 'older' WHERE name = 'version'");
  raw.close();
  const rename = vi.spyOn(fs, 'renameSync').mockImplementationOnce(() => {
    throw Object.assign(new Error('operation not permitted'), { code: 'EPERM' });
  });
  syncBuiltinESMExports();
  try {
    new Store(file).close();
    expect(rename).toHaveBeenCalledTimes(2);
  } finally {
    rename.mockRestore();
    syncBuiltinESMExports();
  }
  expect(readdirSync(join(folder, 'copies'))).toEqual([expect.not.stringContaining('.part')]);
});
