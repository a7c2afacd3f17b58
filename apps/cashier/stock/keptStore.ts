import { onCacheWipe } from '../api/cache/cacheWipe';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { createStore, type Store } from '../platform/createStore';

interface Form<T> {
  /** What JSON can hold; null when there is nothing to keep. */
  write: (value: T) => object | null;
  /** Throws, or gives what `write` has written as it was. */
  read: (kept: never) => T;
}

/**
 * What somebody is typing for an outlet. A device that dies in the storeroom still knows it afterwards, above all what
 * was sent without an answer. It belongs to its outlet: whoever works for another one doesn't see it.
 */
export function createKeptStore<T>(prefix: string, nothing: T, form: Form<T>) {
  const store: Store<T> = createStore(nothing, 'device');
  let key: string | null = null;
  onCacheWipe(() => {
    key = null;
    store.set(nothing);
  });
  store.subscribe(() => {
    if (key === null) return;
    try {
      const kept = form.write(store.get());
      if (kept) setStringSync(key, JSON.stringify(kept));
      else deleteSync(key);
    } catch (error) {
      console.warn('stock: what was typed lives only until the program ends', error);
    }
  });

  const keptAt = (place: string): T => {
    try {
      const kept = JSON.parse(getStringSync(place) ?? 'null');
      return kept ? form.read(kept as never) : nothing;
    } catch {
      return nothing;
    }
  };
  return {
    ...store,
    /** Brings what was typed for this outlet. Does nothing where that is at hand. */
    openFor(outletId: string): void {
      const next = prefix + outletId;
      if (next === key) return;
      key = null;
      store.set(keptAt(next));
      key = next;
    },
  };
}
