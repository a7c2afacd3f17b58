import { connectTo, finished, result, within } from './indexedDb';
import { clearJournal, clearOldJournals, readJournal, type Stamp, writeJournal } from './journal';
import { type Change, LATE_KEY } from './keyValueStore';

export interface DiskBrowser {
  indexedDB: IDBFactory;
  localStorage: Storage;
}

const NAME = 'meradin-fast';

/** What a browser keeps of the store: a database, and beside it a journal of what that has not confirmed yet. */
export function createBrowserDisk(browser: DiskBrowser) {
  let stamp: Stamp = { fence: 0, batch: 0 };
  const database = connectTo(() => browser.indexedDB, NAME, ['records', 'stamp']);

  /** Some browsers cut the connection of a page in the background; a new one then works. */
  async function connected<T>(work: () => Promise<T>): Promise<T> {
    try {
      return await work();
    } catch (error) {
      database.drop();
      throw error;
    }
  }

  /** All but the one text that is longer than all others together. Whoever may write is the only one from now on. */
  async function read(mayWrite: boolean): Promise<[key: string, text: string][]> {
    const transaction = await database.begin(mayWrite ? 'readwrite' : 'readonly');
    const done = finished(transaction);
    const records = transaction.objectStore('records');
    const stamps = transaction.objectStore('stamp');
    const last: Stamp = (await within(result(stamps.get(NAME)))) ?? stamp;
    if (mayWrite) {
      for (const change of readJournal(browser.localStorage, last)) put(records, change);
      stamp = { fence: last.fence + 1, batch: 0 };
      stamps.put(stamp, NAME);
    }
    const others = [IDBKeyRange.upperBound(LATE_KEY, true), IDBKeyRange.lowerBound(LATE_KEY, true)];
    const [keys, texts] = await Promise.all([
      Promise.all(others.map((range) => result(records.getAllKeys(range)))),
      Promise.all(others.map((range) => result<string[]>(records.getAll(range)))),
    ]);
    await done;
    if (mayWrite) clearOldJournals(browser.localStorage, stamp.fence);
    const found = texts.flat();
    return keys.flat().map((key, index) => [String(key), found[index]!]);
  }

  const readLate = async (): Promise<string | undefined> =>
    result((await database.begin('readonly')).objectStore('records').get(LATE_KEY));

  /** False where another tab has become the writer: nothing of it is saved then. */
  async function write(
    batch: ReadonlyMap<string, string | null>,
    all: ReadonlyMap<string, string>,
  ): Promise<boolean> {
    stamp = { ...stamp, batch: stamp.batch + 1 };
    const transaction = await database.begin('readwrite');
    const done = finished(transaction);
    const stamps = transaction.objectStore('stamp');
    const records = transaction.objectStore('records');
    const last = result<Stamp | undefined>(stamps.get(NAME));
    // Without waiting for the answer, which may take back all of it.
    stamps.put(stamp, NAME);
    for (const change of batch) put(records, change);
    const found = await within(last).catch((error) => {
      // Or it would still write when its turn comes, by then perhaps over the work of another tab.
      transaction.abort();
      throw error;
    });
    if (found && found.fence !== stamp.fence) {
      transaction.abort();
      return false;
    }
    // Without a stamp the browser has thrown the database away; the memory still has all of it.
    if (!found) for (const change of all) put(records, change);
    await done;
    return true;
  }

  return {
    read: (mayWrite: boolean) => connected(() => read(mayWrite)),
    readLate: () => connected(() => connected(readLate).catch(readLate)),
    write: (batch: ReadonlyMap<string, string | null>, all: ReadonlyMap<string, string>) =>
      connected(() => write(batch, all)),
    /** False where the local storage is full. The batch after the present one is sure to contain them all. */
    journal: (changes: readonly Change[]): boolean =>
      writeJournal(browser.localStorage, { ...stamp, batch: stamp.batch + 1 }, changes),
    clearJournal: () => clearJournal(browser.localStorage, stamp.fence),
  };
}

function put(records: IDBObjectStore, [key, value]: Change) {
  if (value === null) records.delete(key);
  else records.put(value, key);
}
