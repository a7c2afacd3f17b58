import { createChannel } from '../createChannel';
import { createBrowserDisk, type DiskBrowser } from './browserDisk';
import { type Change, type KeyValueStore, LATE_KEY, type StorageTrouble } from './keyValueStore';
import { createWritingRight, type TabsBrowser } from './writingRight';

export interface StoreBrowser extends TabsBrowser, DiskBrowser {
  page: Pick<EventTarget, 'addEventListener'>;
  reload: () => void;
}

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
  let journalHolds = false;
  let hydrating: Promise<void> | null = null;
  let bringing: Promise<void> | null = null;
  /** What was written in the meantime is newer than the disk. */
  let isLateHere = false;
  let saving: Promise<boolean> | null = null;
  let retry: ReturnType<typeof setTimeout> | undefined;

  const disk = createBrowserDisk(browser);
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

  function bringLate(): Promise<void> {
    bringing ??= readLate().catch((error) => {
      console.warn('storage: the longest text was not read', error);
      bringing = null;
    });
    return bringing;
  }

  async function readLate() {
    await hydrate();
    if (isLateHere || state === 'closed') return;
    const text = await disk.readLate();
    if (!isLateHere && text !== undefined) values.set(LATE_KEY, text);
    isLateHere = true;
  }

  function hydrate(): Promise<void> {
    hydrating ??= open();
    return hydrating;
  }

  async function open() {
    try {
      const mayWrite = await right.take();
      for (const [key, text] of await disk.read(mayWrite)) values.set(key, text);
      state = mayWrite ? 'open' : 'outdated';
      tell('indexeddb', false);
      tell('outdated', !mayWrite);
    } catch (error) {
      console.warn('storage: the store did not open', error);
      hydrating = null;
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
    journalHolds = disk.journal(changes);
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
      try {
        if (!(await disk.write(batch, values))) stop();
        failures = 0;
      } catch (error) {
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
    else disk.clearJournal();
    tell('indexeddb', failures > 0);
    return failures === 0;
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
