import type { Channel } from '../createChannel';

/** A text so long that a start doesn't wait for it: `bringLate` reads it. */
export const LATE_KEY = 'meradin.cashier.catalog.v1';

/** Null removes the key. */
export type Change = readonly [key: string, value: string | null];

export interface StorageTrouble {
  /** Saving fails, or another tab holds the store and this one's memory falls behind. */
  reason: 'indexeddb' | 'outdated';
  present: boolean;
}

/**
 * The fast store: texts by key, read and written within the call.
 * While it is not open, reads give null and single writes are dropped.
 */
export interface KeyValueStore {
  getString: (key: string) => string | null;
  setString: (key: string, value: string) => void;
  remove: (key: string) => void;
  /** Every record whose key begins with the prefix. Throws when the store is not open, since closed isn't empty. */
  readRange: (prefix: string) => [key: string, value: string][];
  /** Keeps all the changes or none, wherever the power fails. Throws when it can't. */
  commit: (changes: readonly Change[]) => void;
  /** True once everything committed is where the next start finds it; false when it could not be put there. */
  commitsSaved: () => Promise<boolean>;
  /** Opens the store; later calls wait for the first. Never rejects. */
  hydrate: () => Promise<void>;
  /** Until this has resolved, the text of `LATE_KEY` reads as null. Never rejects. */
  bringLate: () => Promise<void>;
  /** Resolves to whether everything written is saved. */
  flush: () => Promise<boolean>;
  retrySave: () => Promise<boolean>;
  hasUnconfirmedCommits: () => boolean;
  /** Ends the work of the other tab that holds the store, after it has saved, and starts this page anew. */
  takeOver: () => Promise<void>;
  subscribeTrouble: Channel<StorageTrouble>['subscribe'];
}
