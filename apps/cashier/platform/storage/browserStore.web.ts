import { createChannel } from '../createChannel';
import { connectTo, finished, result, within } from './indexedDb';
import { clearJournal, clearOldJournals, readJournal, type Stamp, writeJournal } from './journal';
import { type Change, type KeyValueStore, LATE_KEY, type StorageTrouble } from './keyValueStore';
import { createWritingRight, type TabsBrowser } from './writingRight';

export interface StoreBrowser extends TabsBrowser {
  indexedDB: IDBFactory;
  localStorage: Storage;
  page: Pick<EventTarget, 'addEventListener'>;
  reload: () => void;
}

const NAME = 'meradin-fast';
const RETRY_MS = 5000;
/** Longer texts are caches; only committed ones of that length go into the journal. */
const LONG_TEXT = 50_000;

/** A map in memory over IndexedDB: reads and writes are immediate, saving follows right behind them. */
export function createBrowserStore(browser: StoreBrowser): KeyValueStore {
  const values = new Map<string, string>();
  const unsaved = new Map<string, string | null>();
  const unsavedCommits = new Set<string>();
  const trouble = createChannel<StorageTrouble>('storage');

  /** Outdated: another tab holds the right to write, so this one's memory falls behind. */
  let state: 'closed' | 'open' | 'outdated' = 'closed';
  let stamp: Stamp = { fence: 0, batch: 0 };
  let journalHolds = false;
  let hydrating: Promise<void> | null = null;
  let bringing: Promise<void> | null = null;
  /** What was written in the meantime is newer than the disk. */
  let isLateHere = false;
  let saving: Promise<boolean> | null = null;
  let retry: ReturnType<typeof setTimeout> | undefined;

  const database = connectTo(() => browser.indexedDB, NAME, ['records', 'stamp']);
  const right = createWritingRight(browser, async () => {
    if (state === 'open') await save();
    stop();
  });
  browser.page.addEventListener('pagehide', () => {
    if (unsaved.size > 0) journal();
  });

  const tell = (reason: StorageTrouble['reason'], present: boolean) => trouble.emit({ reason, present });

  function stop() {
    if (state !== 'open') return;
    state = 'outdated';
    // The journal stays: where saving failed, it is all that the next writer finds of them.
    unsaved.clear();
    unsavedCommits.clear();
    tell('outdated', true);
  }

  async function load(): Promise<{ mayWrite: boolean; keys: IDBValidKey[]; texts: string[] }> {
    const mayWrite = await right.take();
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
    // Without the one text that is longer than all others together.
    const others = [IDBKeyRange.upperBound(LATE_KEY, true), IDBKeyRange.lowerBound(LATE_KEY, true)];
    const [keys, texts] = await Promise.all([
      Promise.all(others.map((range) => result(records.getAllKeys(range)))),
      Promise.all(others.map((range) => result(records.getAll(range)))),
    ]);
    await done;
    return { mayWrite, keys: keys.flat(), texts: texts.flat() };
  }

  function bringLate(): Promise<void> {
    bringing ??= readLate().catch((error) => {
      console.warn('storage: the longest text was not read', error);
      database.drop();
      bringing = null;
    });
    return bringing;
  }

  async function readLate() {
    await hydrate();
    if (isLateHere || state === 'closed') return;
    const read = async () => result((await database.begin('readonly')).objectStore('records').get(LATE_KEY));
    // Some browsers cut the connection of a page in the background; a new one then works.
    const text: string | undefined = await read().catch(() => {
      database.drop();
      return read();
    });
    if (!isLateHere && text !== undefined) values.set(LATE_KEY, text);
    isLateHere = true;
  }

  function hydrate(): Promise<void> {
    hydrating ??= open();
    return hydrating;
  }

  async function open() {
    try {
      const { mayWrite, keys, texts } = await load();
      keys.forEach((key, index) => {
        values.set(String(key), texts[index]!);
      });
      state = mayWrite ? 'open' : 'outdated';
      if (mayWrite) clearOldJournals(browser.localStorage, stamp.fence);
      tell('indexeddb', false);
      tell('outdated', !mayWrite);
    } catch (error) {
      console.warn('storage: the store did not open', error);
      hydrating = null;
      database.drop();
      tell('indexeddb', true);
    }
  }

  function change(changes: readonly Change[]) {
    if (state === 'closed') return;
    for (const [key, value] of changes) {
      isLateHere ||= key === LATE_KEY;
      if (value === null) values.delete(key);
      else values.set(key, value);
      if (state === 'open') unsaved.set(key, value);
    }
    if (state === 'open') void save();
  }

  function journal() {
    const changes = [...unsaved].filter(
      ([key, value]) => unsavedCommits.has(key) || (value?.length ?? 0) < LONG_TEXT,
    );
    // The batch after the present one is sure to contain them all.
    journalHolds = writeJournal(browser.localStorage, { ...stamp, batch: stamp.batch + 1 }, changes);
  }

  function save(): Promise<boolean> {
    saving ??= saveAll();
    return saving;
  }

  async function saveAll(): Promise<boolean> {
    // Everything written in the same turn goes into one batch.
    await null;
    let failures = 0;
    while (state === 'open' && unsaved.size > 0) {
      const batch = new Map(unsaved);
      stamp = { ...stamp, batch: stamp.batch + 1 };
      try {
        await writeBatch(batch);
        failures = 0;
      } catch (error) {
        // Some browsers cut the connection of a page in the background; a new one then works.
        database.drop();
        failures += 1;
        if (failures === 1) continue;
        console.warn('storage: saving failed', error);
        break;
      }
      for (const [key, value] of batch) {
        if (unsaved.get(key) !== value) continue;
        unsaved.delete(key);
        unsavedCommits.delete(key);
      }
    }
    // Not after another wait: a change written in between would find a saving that has already looked.
    saving = null;
    clearTimeout(retry);
    if (state !== 'open') return false;
    if (failures > 0) retry = setTimeout(save, RETRY_MS);
    else clearJournal(browser.localStorage, stamp.fence);
    tell('indexeddb', failures > 0);
    return failures === 0;
  }

  async function writeBatch(batch: ReadonlyMap<string, string | null>) {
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
      stop();
      return;
    }
    // Without a stamp the browser has thrown the database away; the memory still has all of it.
    if (!found) for (const change of values) put(records, change);
    await done;
  }

  return {
    getString: (key) => values.get(key) ?? null,
    setString: (key, value) => change([[key, value]]),
    remove: (key) => change([[key, null]]),
    readRange(prefix) {
      if (state === 'closed') throw new Error('storage: the store is not open');
      return [...values].filter(([key]) => key.startsWith(prefix));
    },
    commit(changes) {
      if (state !== 'open') throw new Error(`storage: the store is ${state}`);
      for (const [key] of changes) unsavedCommits.add(key);
      change(changes);
      journal();
    },
    commitsSaved: async () => (await save()) || (state === 'open' && journalHolds),
    hydrate,
    bringLate,
    flush: save,
    async retrySave() {
      if (state !== 'closed') return save();
      await hydrate();
      // Every module has read nothing so far and would now write that down.
      if (state !== 'closed') browser.reload();
      return state !== 'closed';
    },
    hasUnconfirmedCommits: () => unsavedCommits.size > 0,
    async takeOver() {
      await right.takeOver();
      browser.reload();
    },
    subscribeTrouble: trouble.subscribe,
  };
}

function put(records: IDBObjectStore, [key, value]: Change) {
  if (value === null) records.delete(key);
  else records.put(value, key);
}
