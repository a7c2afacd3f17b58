import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { createStore, type Store } from '../platform/createStore';

/**
 * Something that this device knows of its printers, read from its storage at first use.
 * `read` makes the value of whatever is stored, null included.
 */
export function deviceRecord<T>(key: string, read: (stored: unknown) => T): Store<T> {
  let opened: Store<T> | null = null;
  const store = () => {
    opened ??= createStore(read(parsed(getStringSync(key))), 'device');
    return opened;
  };
  return {
    get: () => store().get(),
    set(next) {
      store().set(next);
      try {
        const text = JSON.stringify(store().get());
        if (text === '{}' || text === '[]') deleteSync(key);
        else setStringSync(key, text);
      } catch (error) {
        console.warn('printer: kept only until the next start', key, error);
      }
    },
    subscribe: (listener) => store().subscribe(listener),
  };
}

function parsed(text: string | null): unknown {
  try {
    return text === null ? null : JSON.parse(text);
  } catch {
    return null;
  }
}

/** The entries of a stored object that have the right shape. */
export const entriesOf = <T>(stored: unknown, isRight: (value: unknown) => value is T): Record<string, T> =>
  stored && typeof stored === 'object' && !Array.isArray(stored)
    ? Object.fromEntries(Object.entries(stored).filter((entry): entry is [string, T] => isRight(entry[1])))
    : {};
