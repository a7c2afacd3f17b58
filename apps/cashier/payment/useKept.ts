import { createStore, type Store, useStore } from '../platform/createStore';

const kept = new WeakMap<object, Map<string, Store<unknown>>>();

/**
 * State of a payment that outlives its sheet: a tablet that turns and a till that locks draw it anew, with the money
 * on its way. `payment` is whatever stays the same for one payment.
 */
export function keptStore<Value>(payment: object, name: string, begin: () => Value): Store<Value> {
  const stores = kept.get(payment) ?? new Map<string, Store<unknown>>();
  kept.set(payment, stores);
  const store = (stores.get(name) ?? createStore<unknown>(begin(), 'device')) as Store<Value>;
  stores.set(name, store as Store<unknown>);
  return store;
}

/** Undefined as long as nothing has asked for it. */
export const peekKept = <Value>(payment: object, name: string): Value | undefined =>
  kept.get(payment)?.get(name)?.get() as Value | undefined;

export function useKept<Value>(payment: object, name: string, initial: Value): [Value, Store<Value>['set']] {
  const store = keptStore(payment, name, () => initial);
  return [useStore(store), store.set];
}
