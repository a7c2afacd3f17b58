/*
 * Runs the SQLite store's own SQL on an in-memory engine, reached through a mock of `expo-sqlite`.
 * `beforeEach` gives each test an empty database, and `start` loads the store's module anew while
 * that database stays, so what a restarted store knows must come from the table. `reads` collects
 * the keys looked up one by one, and `phone.opens` decides whether opening succeeds.
 */
import { DatabaseSync } from '@photostructure/sqlite';
import { beforeEach, expect, test, vi } from 'vitest';
import type { KeyValueStore } from './keyValueStore';

/** The phone's database in this process: the same SQL runs on the same engine. */
const phone = vi.hoisted(() => ({ opens: true, openDatabaseSync: (_name: string): unknown => null }));
// Looks the function up at each call, so the one that `beforeEach` assigns later is the one that
// runs.
vi.mock('expo-sqlite', () => ({ openDatabaseSync: (name: string) => phone.openDatabaseSync(name) }));

let database: InstanceType<typeof DatabaseSync>;
let reads: string[] = [];

beforeEach(() => {
  reads = [];
  database = new DatabaseSync(':memory:');
  phone.opens = true;
  phone.openDatabaseSync = () => {
    if (!phone.opens) throw new Error('no room to open');
    return {
      execSync: (sql: string) => database.exec(sql),
      runSync: (sql: string, ...values: string[]) => database.prepare(sql).run(...values),
      getFirstSync(sql: string, key: string) {
        reads.push(key);
        // The engine here gives undefined for a missing row, where `expo-sqlite` gives null.
        return database.prepare(sql).get(key) ?? null;
      },
      getAllSync: (sql: string, ...values: string[]) => database.prepare(sql).all(...values),
      withTransactionSync(task: () => void) {
        database.exec('BEGIN');
        try {
          task();
          database.exec('COMMIT');
        } catch (error) {
          database.exec('ROLLBACK');
          // Thrown on after the rollback, so that the caller of `commit` hears of the failure.
          throw error;
        }
      },
    };
  };
});

/** A new run of the program. The extension keeps the browser's version out. */
async function start(): Promise<KeyValueStore> {
  // Without this the import would return the same module again, with its connection and its
  // remembered texts.
  vi.resetModules();
  return (await import('./fastStore.ts')).fastStore;
}

test('keeps texts over a restart', async () => {
  const store = await start();
  store.setString('a', '1');
  store.setString('a', '2');
  store.commit([
    ['list/2', 'zwei'],
    ['list/10', '十'],
    ['lisu', 'x'],
  ]);
  store.remove('lisu');
  const next = await start();
  expect([next.getString('a'), next.getString('lisu')]).toEqual(['2', null]);
  // Compared as maps, so the order of the rows doesn't matter: by key, 'list/10' comes before
  // 'list/2'.
  expect(new Map(next.readRange('list/'))).toEqual(
    new Map([
      ['list/2', 'zwei'],
      ['list/10', '十'],
    ]),
  );
});

test('what screens read again and again is read from the disk once, but for long texts', async () => {
  const store = await start();
  const long = 'x'.repeat(100_000);
  store.setString('a', '1');
  store.setString('menu', long);
  const readAll = () => ['a', 'none', 'menu'].map(store.getString);
  expect([readAll(), readAll()]).toEqual([
    ['1', null, long],
    ['1', null, long],
  ]);
  // The second round asks only for 'menu': its 100,000 characters exceed the limit of 2,000 for
  // remembered texts. The null of 'none' is remembered like a text.
  expect(reads).toEqual(['a', 'none', 'menu', 'menu']);
  store.setString('none', '2');
  store.commit([['a', null]]);
  expect(readAll()).toEqual([null, '2', long]);
});

test('a write that fails half-way leaves all as it was, also what was read before', async () => {
  const store = await start();
  store.setString('a', '1');
  const read = () => ['a', 'b', 'c'].map(store.getString);
  const before = read();
  // Only the insert of 'c' fails, so the commit has already deleted 'a' and inserted 'b' when it
  // is rolled back.
  database.exec(
    "CREATE TRIGGER full BEFORE INSERT ON records WHEN new.key = 'c' BEGIN SELECT RAISE(ABORT, 'full'); END",
  );
  expect(() =>
    store.commit([
      ['a', null],
      ['b', '2'],
      ['c', '3'],
    ]),
  ).toThrow('full');
  expect(() => store.setString('c', '3')).toThrow('full');
  expect([before, read()]).toEqual([
    ['1', null, null],
    ['1', null, null],
  ]);
});

test('a store that does not open drops single writes, but never a commit in silence', async () => {
  // Leaves a record behind, so that the null read below means closed and not empty.
  (await start()).setString('kept', 'before');
  phone.opens = false;
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const store = await start();
  store.setString('a', '1');
  expect([store.getString('a'), store.getString('kept')]).toEqual([null, null]);
  expect(() => store.commit([['b', '2']])).toThrow();
  expect(() => store.readRange('b')).toThrow();
  // The failed `setString` warns and ends further tries by single calls; `commit` and `readRange`
  // try again, but throw instead of warning.
  expect(warn).toHaveBeenCalledTimes(1);

  phone.opens = true;
  // The same store recovers: `commit` opens it, and 'kept' is found because the null given while
  // closed was not remembered.
  store.commit([['b', '2']]);
  expect([store.getString('b'), store.getString('kept')]).toEqual(['2', 'before']);
});
