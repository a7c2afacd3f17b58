import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from '@photostructure/sqlite';
import Type from 'typebox';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cursorAt, sinceCursor } from './cursors.ts';
import { Store } from './store.ts';
import { table } from './table.ts';

const prices = table('prices', Type.Object({ id: Type.String(), updated_at: Type.String() }));

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'cursors-'));
  file = join(folder, 'shop.db');
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-01') });
});
afterEach(() => {
  vi.useRealTimers();
  rmSync(folder, { recursive: true });
});

/** One run of the program, in which these prices change, a second after each other. */
function run(changed: string[], work: (db: ReturnType<Store['business']>) => string): string {
  const store = new Store(file);
  const db = store.business('a');
  for (const id of changed) {
    vi.setSystemTime(Date.now() + 1000);
    if (db.find(prices, id)) db.remove(prices, id);
    db.insert(prices, { id });
  }
  const result = work(db);
  store.close();
  vi.setSystemTime(Date.now() + 1000);
  return result;
}

const newestIn = (db: ReturnType<Store['business']>, before = '~') =>
  db.select<{ at: string }>('SELECT MAX(updated_at) AS at FROM prices WHERE updated_at < :before', {
    before,
  })[0]!.at;
const cursorIn = (db: ReturnType<Store['business']>) => cursorAt(db, newestIn(db));
const since = (cursor: string) => (db: ReturnType<Store['business']>) =>
  sinceCursor(db, cursor, (time) => newestIn(db, time));

test('a till goes on from what it knows, also after a restart', () => {
  const cursor = run(['tea', 'milk'], cursorIn);
  expect(run(['rice'], since(cursor))).toBe(cursor.split('~')[0]);
  expect(run([], since(''))).toBe('');
});

test('a till gets everything where it knows what a restored copy doesn’t', () => {
  const [kept, lost] = run(['tea'], (db) => {
    const before = cursorIn(db);
    copyFileSync(file, join(folder, 'copy.db'));
    copyFileSync(`${file}-wal`, join(folder, 'copy.db-wal'));
    vi.setSystemTime(Date.now() + 1000);
    db.insert(prices, { id: 'milk' });
    return `${before} ${cursorIn(db)}`;
  }).split(' ');
  rmSync(file);
  copyFileSync(join(folder, 'copy.db'), file);
  copyFileSync(join(folder, 'copy.db-wal'), `${file}-wal`);
  // Meanwhile the copy has changes of its own, which are newer.
  expect(run(['rice'], since(lost!))).toBe('');
  expect(run([], since(kept!))).toBe(kept!.split('~')[0]);
});

test('a till gets everything after an update, whatever it knows', () => {
  const cursor = run(['tea'], cursorIn);
  const raw = new DatabaseSync(file);
  raw.exec(
    `UPDATE core_schema SET value = replace(value, '"version":"', '"version":"old') WHERE name = 'starts'`,
  );
  raw.close();
  expect(run([], since(cursor))).toBe('');
});

test('a till gets everything after the server’s clock was put back, until it has caught up', () => {
  run(['tea'], (db) => {
    const cursor = cursorIn(db);
    const then = Date.now();
    vi.setSystemTime(then - 60_000);
    expect(since(cursor)(db)).toBe('');
    vi.setSystemTime(then);
    expect(since(cursor)(db)).toBe(cursor.split('~')[0]);
    return '';
  });
});
