/*
 * Runs the browser store over a fake IndexedDB, a plain object as local storage, and locks and
 * channels made by hand, to see what survives killed tabs, full disks and a change of writer.
 * `aBrowser` holds what outlasts a tab; `openTab` puts a store on top and wraps its connection, so
 * that a fault can be switched on in the middle of a test. What was saved is judged by what a
 * newly opened tab reads, after the earlier one was killed.
 */
import { IDBFactory } from 'fake-indexeddb';
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createBrowserStore } from './browserStore';
import { LATE_KEY, type StorageTrouble } from './keyValueStore';
import { createOneLock } from './oneLock';

beforeEach(() => {
  // `setImmediate` stays real, so `ticks` can let the event loop turn while the store's retry
  // waits until a test moves the clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The number of turns decides how far a save gets before the test goes on.
 */
const ticks = async (count: number) => {
  for (let tick = 0; tick < count; tick++) await new Promise(setImmediate);
};

type Texts = Record<string, string>;
/** Its entries are its own properties, as in a browser. */
const aLocalStorage = (): Storage =>
  Object.create({
    getItem(this: Texts, key: string) {
      return this[key] ?? null;
    },
    setItem(this: Texts, key: string, text: string) {
      this[key] = text;
    },
    removeItem(this: Texts, key: string) {
      delete this[key];
    },
  });

/** One browser: what it keeps outlasts its tabs, and they hear each other. */
function aBrowser({ withLocks = true } = {}) {
  const disk = new IDBFactory();
  const localStorage = aLocalStorage();
  const lock = createOneLock();
  const channels = new Set<{ onmessage: (() => void) | null }>();

  return {
    localStorage,

    // A fault given here is in force while the store hydrates. With 'full' the database opens but
    // each transaction throws; with 'killed' opening throws too.
    async openTab(fault: 'full' | 'killed' | null = null) {
      let connection: IDBDatabase | undefined;
      const indexedDB = {
        open(name: string, version?: number) {
          if (fault === 'killed') throw new Error('killed');
          const request = disk.open(name, version);
          // Registered before the store gets the request, so the connection is already wrapped
          // when the store's own listener sees it.
          request.addEventListener('success', () => {
            connection = request.result;
            const begin = connection.transaction.bind(connection);
            connection.transaction = (...args) => {
              // Read at each call, so `fillDisk` and `kill` also act on a connection that is open
              // already.
              if (fault) throw new Error(fault);
              return begin(...args);
            };
          });
          return request;
        },
      } as IDBFactory;
      const { locks, close } = lock.forTab();
      const channel = {
        onmessage: null as (() => void) | null,
        postMessage() {
          // Leaves out the sender, as a BroadcastChannel does.
          for (const other of channels) if (other !== channel) other.onmessage?.();
        },
      };
      channels.add(channel);
      const page = new EventTarget();
      const reload = vi.fn();
      const store = createBrowserStore({
        indexedDB,
        localStorage,
        locks: withLocks ? locks : undefined,
        channel,
        page,
        reload,
      });
      const troubles = new Set<StorageTrouble['reason']>();
      store.subscribeTrouble(({ reason, present }) => {
        if (present) troubles.add(reason);
        else troubles.delete(reason);
      });
      const hydrated = store.hydrate();
      // The clock moves before `hydrated` is awaited: a timeout that the opening waits for would
      // otherwise never fire.
      await vi.advanceTimersByTimeAsync(1000);
      await hydrated;

      // The store's functions use no `this`, so they work from this copy and also when taken off
      // it.
      return {
        ...store,
        troubles,
        reload,
        page,
        fillDisk: (full: boolean) => {
          fault = full ? 'full' : null;
        },
        async loseData() {
          // Deleting a database waits until its connections are closed.
          connection?.close();
          disk.deleteDatabase('meradin-fast');
          await ticks(20);
        },
        // The tab no longer hears the others, but keeps its lock and its connection.
        sleep: () => channels.delete(channel),
        /** From now on nothing of the tab reaches the disk. */
        kill() {
          fault = 'killed';
          channels.delete(channel);
          close();
        },
      };
    },
  };
}

test('whenever the page is killed, the next one finds every commit whole', async () => {
  // Just four keys, so that later commits often overwrite or remove what earlier ones wrote.
  const key = fc.constantFrom('a', 'b', 'c', 'd');
  const action = fc.record({
    first: key,
    second: key,
    removes: fc.boolean(),
    wait: fc.nat(6),
    ending: fc.constantFrom('go on', 'go on', 'go on', 'kill', 'fill the disk', 'free the disk'),
  });
  await fc.assert(
    fc.asyncProperty(fc.array(action, { maxLength: 30 }), async (actions) => {
      const browser = aBrowser();
      let tab = await browser.openTab();
      const expected = new Map<string, string>();
      for (const [index, { first, second, removes, wait, ending }] of actions.entries()) {
        const text = `${index}`;
        // Not a commit, but still unsaved when the commit below writes the journal, which takes
        // along every unsaved text under 50,000 characters. So this one must outlast a kill too.
        tab.setString('plain', text);
        tab.commit([
          [first, removes ? null : text],
          [`2 ${second}`, text],
        ]);
        if (removes) expected.delete(first);
        else expected.set(first, text);
        expected.set(`2 ${second}`, text).set('plain', text);
        // Between 0 and 6 turns, so that a kill can fall before, during or after a save.
        await ticks(wait);
        if (ending === 'fill the disk' || ending === 'free the disk')
          tab.fillDisk(ending === 'fill the disk');
        if (ending === 'kill') {
          tab.kill();
          tab = await browser.openTab();
        }
        // The empty prefix matches every key. Checking after each step covers the memory of a
        // living tab as well as what a new one has read.
        expect(new Map(tab.readRange(''))).toEqual(expected);
      }
      tab.kill();
    }),
  );
});

test('a local storage that fell behind in a power cut does not undo what is saved', async () => {
  const browser = aBrowser();
  const tab = await browser.openTab();
  tab.commit([['sale', 'old']]);
  // The journal of batch 1, copied before the flush clears it.
  const behind = Object.entries(browser.localStorage);
  expect(behind).toHaveLength(1);
  await tab.flush();
  tab.commit([['sale', 'new']]);
  await tab.flush();
  tab.kill();
  // The database is at batch 2 by now; replaying batch 1 would turn 'new' back into 'old'.
  for (const [key, text] of behind) browser.localStorage.setItem(key, text);
  const next = await browser.openTab();
  expect(next.getString('sale')).toBe('new');

  next.commit([['sale', 'newer']]);
  const [[journal] = ['']] = Object.entries(browser.localStorage);
  await next.flush();
  next.kill();
  // Breaks off inside a string and so is not valid JSON: the start has to get past it and keep
  // what the database holds.
  browser.localStorage.setItem(journal, '[9,[["sale","tor');
  expect((await browser.openTab()).getString('sale')).toBe('newer');
});

test('a start leaves the longest text on the disk, and what is written before it comes wins', async () => {
  const browser = aBrowser();
  const tab = await browser.openTab();
  for (const [key, text] of [
    ['a', 'before'],
    [LATE_KEY, 'long'],
    ['z', 'behind'],
  ] as const)
    tab.setString(key, text);
  await tab.flush();
  tab.kill();

  const next = await browser.openTab();
  // A start reads the ranges on both sides of `LATE_KEY` but not the key itself, hence the null.
  expect(['a', LATE_KEY, 'z'].map(next.getString)).toEqual(['before', null, 'behind']);
  await next.bringLate();
  expect(next.getString(LATE_KEY)).toBe('long');
  next.kill();

  const last = await browser.openTab();
  const brought = last.bringLate();
  // Marks the late text as present before the disk has answered, so `readLate` drops the 'long' it
  // gets.
  last.setString(LATE_KEY, 'new');
  await brought;
  expect(last.getString(LATE_KEY)).toBe('new');
});

test('a closed page keeps what was written in its last moment', async () => {
  const browser = aBrowser();
  const tab = await browser.openTab();
  tab.setString('cart', '2 kopi');
  // The save begun by `setString` has not reached the disk yet in this same turn; the handler
  // writes the journal synchronously, and that is what the next tab finds.
  tab.page.dispatchEvent(new Event('pagehide'));
  tab.kill();
  expect((await browser.openTab()).getString('cart')).toBe('2 kopi');
});

test('a full disk blocks saving until there is room again; only a full local storage loses a commit', async () => {
  const browser = aBrowser();
  const tab = await browser.openTab();
  tab.fillDisk(true);
  tab.commit([['sale', '1']]);
  // Two attempts in a row fail before `save` gives up and sets its retry timer.
  expect(await tab.flush()).toBe(false);
  // True although the database refused: the journal holds the commit for the next start.
  expect(await tab.commitsSaved()).toBe(true);
  expect([...tab.troubles, tab.hasUnconfirmedCommits()]).toEqual(['indexeddb', true]);

  // Now the journal fails as well, so the second commit exists in memory alone.
  browser.localStorage.setItem = () => {
    throw new Error('full');
  };
  tab.commit([['sale', '2']]);
  expect(await tab.commitsSaved()).toBe(false);

  tab.fillDisk(false);
  // The store retries after 5000 ms; nothing in the test asks it to save.
  await vi.advanceTimersByTimeAsync(5000);
  await ticks(20);
  expect([tab.troubles.size, tab.hasUnconfirmedCommits()]).toEqual([0, false]);
  tab.kill();
  expect((await browser.openTab()).getString('sale')).toBe('2');
});

test('a store that did not open takes nothing and starts the page anew once it does', async () => {
  const browser = aBrowser();
  const tab = await browser.openTab('full');
  // Dropped silently, since `change` returns at once while the store is closed; a commit throws
  // instead.
  tab.setString('cart', '1');
  expect([tab.getString('cart'), ...tab.troubles]).toEqual([null, 'indexeddb']);
  expect(() => tab.commit([['sale', '1']])).toThrow();
  const { retrySave } = tab;
  expect(await retrySave()).toBe(false);
  tab.fillDisk(false);
  // A failed opening resets `hydrating`, so this call can try once more.
  expect(await retrySave()).toBe(true);
  expect(tab.reload).toHaveBeenCalledOnce();
});

test('writes everything again when the browser has thrown its data away', async () => {
  const browser = aBrowser();
  const tab = await browser.openTab();
  tab.commit([['sale 1', '1']]);
  await tab.flush();
  await tab.loseData();
  // The new database has no stamp, so the write adds everything in memory to its batch, and 'sale
  // 1' returns though only 'sale 2' was unsaved.
  tab.commit([['sale 2', '2']]);
  expect(await tab.flush()).toBe(true);
  tab.kill();
  expect((await browser.openTab()).readRange('sale')).toHaveLength(2);
});

test('a second tab leaves the store alone until it takes over, after the first has saved', async () => {
  const browser = aBrowser();
  const first = await browser.openTab();
  first.commit([['sale 1', '1']]);
  const second = await browser.openTab();
  expect([...second.troubles]).toEqual(['outdated']);
  expect(() => second.commit([['sale 1', null]])).toThrow();
  // Changes this tab's memory only: nothing enters `unsaved` unless the store is open.
  second.setString('sale 1', 'undone');

  first.commit([['sale 2', '2']]);
  // The first tab saves before it stops, so 'sale 2' from a moment ago is kept.
  await second.takeOver();
  expect(second.reload).toHaveBeenCalled();
  expect([...first.troubles]).toEqual(['outdated']);
  expect(() => first.commit([['sale 3', '3']])).toThrow();
  // `reload` is a mock and restarts nothing, so a newly opened tab plays the reloaded page.
  second.kill();

  const reloaded = await browser.openTab();
  expect(reloaded.troubles.size).toBe(0);
  expect(reloaded.readRange('sale')).toEqual([
    ['sale 1', '1'],
    ['sale 2', '2'],
  ]);
});

test('a tab that could not save hands its commits over all the same', async () => {
  const browser = aBrowser();
  const first = await browser.openTab();
  first.fillDisk(true);
  first.commit([['sale', '1']]);
  expect(await first.commitsSaved()).toBe(true);
  const second = await browser.openTab();
  await second.takeOver();
  second.kill();
  // The first tab cleared its memory when it stopped but left its journal, which this start
  // replays.
  expect((await browser.openTab()).getString('sale')).toBe('1');
});

test.each([true, false])(
  'a tab that slept through the change of hands writes nothing (locks: %s)',
  async (withLocks) => {
    const browser = aBrowser({ withLocks });
    const sleeper = await browser.openTab();
    sleeper.commit([['sale', '1']]);
    await sleeper.flush();
    sleeper.sleep();
    // Without locks the next tab to open may write at once, as `present` does below.
    if (withLocks) {
      const second = await browser.openTab();
      const taken = second.takeOver();
      await vi.advanceTimersByTimeAsync(5000);
      await taken;
      second.kill();
    }
    const present = await browser.openTab();
    present.commit([['sale', '2']]);
    await present.flush();

    try {
      sleeper.commit([['sale', 'late']]);
    } catch {
      // With a lock it knows already.
    }
    // Without locks the commit is accepted at first. The write then finds fence 2 where the
    // sleeper has 1, aborts and marks the store outdated.
    expect(await sleeper.commitsSaved()).toBe(false);
    expect([...sleeper.troubles]).toEqual(['outdated']);
    present.kill();
    expect((await browser.openTab()).getString('sale')).toBe('2');
  },
);
