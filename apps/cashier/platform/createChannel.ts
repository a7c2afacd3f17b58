export interface Channel<T> {
  /** Tells every listener; one that fails doesn't keep the others from hearing it. */
  emit: (value: T) => void;
  /** Returns the function that ends the subscription. */
  subscribe: (listener: (value: T) => void) => () => void;
}

/** For news that isn't a value to be read later; for those there is `createStore`. */
export function createChannel<T = void>(name: string): Channel<T> {
  const listeners = new Set<(value: T) => void>();
  return {
    emit(value) {
      // A copy, since a listener may end its own subscription while it is called.
      for (const listener of [...listeners]) {
        try {
          listener(value);
        } catch (error) {
          console.warn(`${name}: a listener failed`, error);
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
