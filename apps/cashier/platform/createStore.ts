import { useSyncExternalStore } from 'react';

export interface Store<T> {
  get: () => T;
  /** A value, or a function of the present one. Setting the same value tells nobody. */
  set: (next: T | ((present: T) => T)) => void;
  /** Returns the function that ends the subscription. */
  subscribe: (listener: () => void) => () => void;
}

/**
 * What a store outlives. "person": nothing, it begins anew when whoever works the till leaves. "form": the same, but what
 * somebody had typed waits for them until they come back. "guest": like "form", for what is typed while a customer waits:
 * the next day nobody does. "choice": like "form", for what somebody has looked up: it begins anew for them, too, once
 * nobody has looked at it for ten minutes. "shop": the people of an outlet, but neither the outlet nor a sign-out. "device":
 * all of them, for what nobody's data stands in, and for what ends with the screen that made it.
 */
export type StoreLife = 'person' | 'form' | 'guest' | 'choice' | 'shop' | 'device';

const beginAnew: Record<'person' | 'shop', Set<() => void>> = { person: new Set(), shop: new Set() };

const forms = new Set<(from: string | null, to: string | null) => void>();
let typist: string | null = null;
let dayBegan = (): number => Number.NEGATIVE_INFINITY;
/** So long somebody may be on the phone, also as a day begins, or with a customer. */
const CALL_MS = 10 * 60_000;

let typedForGuestAt = 0;
/** When something was last typed for a customer, by the device's clock. It may still wait for whoever typed it. */
export const lastTypedForGuestAt = (): number => typedForGuestAt;

/**
 * Who works the till from now on: they find what they had typed, and nobody finds what others have. `began` says since when,
 * by the device's clock, a customer is one of today.
 */
export function passForms(to: string | null, began = dayBegan): void {
  dayBegan = began;
  if (to === typist) return;
  const from = typist;
  typist = to;
  for (const pass of forms) pass(from, to);
}

/** What a person has left goes with the shop, too. */
export function emptyStores(of: 'person' | 'shop'): void {
  for (const begin of beginAnew.person) begin();
  if (of === 'shop') for (const begin of beginAnew.shop) begin();
}

/** The one shape of every module-level store. What it holds belongs to the shop unless it says otherwise. */
export function createStore<T>(initial: T, life: StoreLife = 'shop'): Store<T> {
  let value = initial;
  let setAt = 0;
  const listeners = new Set<() => void>();
  const isOld = () => setAt < Date.now() - CALL_MS;
  const isOver = () =>
    (life === 'guest' && isOld() && setAt < dayBegan()) ||
    (life === 'choice' && listeners.size === 0 && isOld());
  const present = () => (isOver() ? initial : value);
  function change(next: T) {
    if (Object.is(next, value)) return;
    value = next;
    // A copy, since a listener may end its own subscription while it is called.
    for (const listener of [...listeners]) {
      try {
        listener();
      } catch (error) {
        console.warn('store: a listener failed', error);
      }
    }
  }
  /** Whoever has a choice on their screen looks at it. */
  const look = () => {
    if (life === 'choice' && listeners.size > 0) setAt = Date.now();
  };
  if (life === 'form' || life === 'guest' || life === 'choice') {
    const left = new Map<string, { value: T; setAt: number }>();
    forms.add((from, to) => {
      look();
      if (from !== null) left.set(from, { value, setAt });
      const own = (to !== null && left.get(to)) || { value: initial, setAt: 0 };
      setAt = own.setAt;
      change(life === 'choice' && isOld() ? initial : own.value);
    });
    beginAnew.shop.add(() => {
      left.clear();
      change(initial);
    });
  } else if (life !== 'device') beginAnew[life].add(() => change(initial));
  return {
    get: present,
    set(next) {
      const before = present();
      setAt = Date.now();
      if (life === 'guest') typedForGuestAt = setAt;
      change(typeof next === 'function' ? (next as (present: T) => T)(before) : next);
    },
    subscribe(listener) {
      if (life === 'choice') value = present();
      listeners.add(listener);
      return () => {
        look();
        listeners.delete(listener);
      };
    },
  };
}

/** Redraws with the store; with `select`, only when that part of it changes. */
export function useStore<T>(store: Store<T>): T;
export function useStore<T, S>(store: Store<T>, select: (value: T) => S): S;
export function useStore<T, S>(store: Store<T>, select?: (value: T) => S): T | S {
  return useSyncExternalStore(store.subscribe, () => (select ? select(store.get()) : store.get()));
}
