import type { Change, KeyValueStore } from './keyValueStore';

/**
 * A fast store for tests: a disk that outlives the program and whose power fails between two writes of choice.
 * Put `store` in place of `platform/fastStore` and import the modules under test anew for each start.
 */
export function createPowerCutStore(found: Iterable<readonly [string, string]> = []) {
  const disk = new Map(found);
  let writesLeft = Number.POSITIVE_INFINITY;

  function write(changes: readonly Change[]) {
    if (writesLeft === 0) throw new Error('the power is off');
    writesLeft -= 1;
    for (const [key, value] of changes) {
      if (value === null) disk.delete(key);
      else disk.set(key, value);
    }
  }

  const store: KeyValueStore = {
    getString: (key) => disk.get(key) ?? null,
    setString: (key, value) => write([[key, value]]),
    remove: (key) => write([[key, null]]),
    readRange: (prefix) => [...disk].filter(([key]) => key.startsWith(prefix)),
    commit: write,
    commitsSaved: async () => writesLeft > 0,
    hydrate: async () => {},
    bringLate: async () => {},
    flush: async () => writesLeft > 0,
    retrySave: async () => writesLeft > 0,
    hasUnconfirmedCommits: () => false,
    takeOver: async () => {},
    subscribeTrouble: () => () => {},
  };

  return {
    store,
    /** What a start would find. */
    disk: disk as ReadonlyMap<string, string>,
    /** Takes this many writes more, then fails each. */
    cutAfter: (writes: number) => {
      writesLeft = writes;
    },
    restore: () => {
      writesLeft = Number.POSITIVE_INFINITY;
    },
  };
}
