import { openDatabaseSync, type SQLiteDatabase } from 'expo-sqlite';
import type { Change, KeyValueStore } from './keyValueStore';

let database: SQLiteDatabase | null = null;
let openFailed = false;

/** Screens read the same few texts at each drawing. Long ones would only fill the memory. */
const SHORT = 2_000;
const CAPACITY = 500;
/** What stands in the store; null where it has no such text. */
const known = new Map<string, string | null>();

function open(): SQLiteDatabase {
  if (database) return database;
  try {
    const opened = openDatabaseSync('meradin-fast.db');
    opened.execSync(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = NORMAL;
      CREATE TABLE IF NOT EXISTS records (key TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;
    `);
    database = opened;
    return opened;
  } catch (error) {
    openFailed = true;
    throw error;
  }
}

/** For single reads and writes: a store that failed to open is tried again by `commit` and `readRange`. */
function opened(): SQLiteDatabase | null {
  if (database || openFailed) return database;
  try {
    return open();
  } catch (error) {
    console.warn('storage: the store did not open', error);
    return null;
  }
}

function apply(into: SQLiteDatabase, [key, value]: Change) {
  // Not the new one, which may never get there.
  known.delete(key);
  if (value === null) into.runSync('DELETE FROM records WHERE key = ?', key);
  else into.runSync('INSERT OR REPLACE INTO records VALUES (?, ?)', key, value);
}

export const fastStore: KeyValueStore = {
  getString(key) {
    const before = known.get(key);
    if (before !== undefined) return before;
    const from = opened();
    // Not remembered: closed isn't empty.
    if (!from) return null;
    const row = from.getFirstSync<{ value: string }>('SELECT value FROM records WHERE key = ?', key);
    const text = row?.value ?? null;
    if (text === null || text.length <= SHORT) {
      if (known.size >= CAPACITY) known.clear();
      known.set(key, text);
    }
    return text;
  },
  setString(key, value) {
    const into = opened();
    if (into) apply(into, [key, value]);
  },
  remove(key) {
    const into = opened();
    if (into) apply(into, [key, null]);
  },
  readRange: (prefix) =>
    open()
      .getAllSync<{ key: string; value: string }>(
        'SELECT key, value FROM records WHERE key >= ? AND key < ?',
        prefix,
        `${prefix}\uffff`,
      )
      .map(({ key, value }) => [key, value]),
  commit(changes) {
    const into = open();
    // Only commits wait for the disk: a cart is written at every tap, and the next commit carries it along.
    into.execSync('PRAGMA synchronous = FULL');
    try {
      into.withTransactionSync(() => {
        for (const change of changes) apply(into, change);
      });
    } finally {
      into.execSync('PRAGMA synchronous = NORMAL');
    }
  },
  commitsSaved: async () => true,
  hydrate: async () => {},
  bringLate: async () => {},
  flush: async () => true,
  retrySave: async () => true,
  hasUnconfirmedCommits: () => false,
  takeOver: async () => {},
  subscribeTrouble: () => () => {},
};
