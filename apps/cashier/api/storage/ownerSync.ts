import { OUTBOX_KEY, QUARANTINE_KEY } from './keys';

/** The lists of unsent writes, which an owner tag follows: it names the business of entries without a stamp. */
export const UNIT_KEYS: readonly string[] = [OUTBOX_KEY, QUARANTINE_KEY];

export interface StoreBackend {
  getString: (key: string) => string | null;
  setString: (key: string, value: string) => void;
  remove: (key: string) => void;
}

/** A null value is a removal. */
export interface UnitChange {
  key: string;
  value: string | null;
}

export type SyncOwner = (
  getString: StoreBackend['getString'],
  setString: StoreBackend['setString'],
  remove: StoreBackend['remove'],
  currentTenant: string | null,
  change: UnitChange,
) => void;

let syncOwner: SyncOwner = () => {};

/** The outbox, which knows the tag's rules, puts them here at start-up. */
export function setSyncOwner(sync: SyncOwner) {
  syncOwner = sync;
}

/** Tells the tag's rules about a unit key as it now is. Their failure doesn't undo the write. */
export function followOwner(inner: StoreBackend, currentTenant: string | null, key: string) {
  try {
    const change = { key, value: inner.getString(key) };
    syncOwner(inner.getString, inner.setString, inner.remove, currentTenant, change);
  } catch (error) {
    console.warn('storage: the owner tag did not follow', error);
  }
}

/** Lets the owner tag follow every write and removal of a unit key. */
export function withOwnerSync(inner: StoreBackend, currentTenant: () => string | null): StoreBackend {
  const follow = (key: string) => {
    if (UNIT_KEYS.includes(key)) followOwner(inner, currentTenant(), key);
  };
  return {
    getString: inner.getString,
    setString(key, value) {
      inner.setString(key, value);
      follow(key);
    },
    remove(key) {
      inner.remove(key);
      follow(key);
    },
  };
}
