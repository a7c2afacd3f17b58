import { useSyncExternalStore } from 'react';

export interface Store<T> {
  get: () => T;
  /** A value, or a function of the present one. Setting the same value tells nobody. */
  set: (next: T | ((present: T) => T)) => void;
  /** Returns the function that ends the subscription. */
  subscribe: (listener: () => void) => () => void;
}

/** The one shape of every module-level store. */
export function createStore<T>(initial: T): Store<T> {
  let value = initial;
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set(next) {
      const result = typeof next === 'function' ? (next as (present: T) => T)(value) : next;
      if (Object.is(result, value)) return;
      value = result;
      // A copy, since a listener may end its own subscription while it is called.
      for (const listener of [...listeners]) {
        try {
          listener();
        } catch (error) {
          console.warn('store: a listener failed', error);
        }
      }
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}

/** Redraws with the store; with `select`, only when that part of it changes. */
export function useStore<T>(store: Store<T>): T;
export function useStore<T, S>(store: Store<T>, select: (value: T) => S): S;
export function useStore<T, S>(store: Store<T>, select?: (value: T) => S): T | S {
  const read = () => (select ? select(store.get()) : store.get());
  return useSyncExternalStore(store.subscribe, read, read);
}
