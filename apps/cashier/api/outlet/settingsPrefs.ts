import { useCallback } from 'react';
import { createStore, type Store, useStore } from '../../platform/createStore';
import { deleteSync, getStringSync, hydrateFastStorage, setStringSync } from '../storage/fastStorage';

/**
 * Settings of this device, such as whether it prints receipts by itself. They outlast sign-outs and switches of
 * business. Stored as text, a switch as "1" or "0".
 */
const prefs = new Map<string, Store<string | null>>();
const keyOf = (name: string) => `meradin.cashier.settings.${name}.v1`;

/** Read from the store at first use and not later: with a default instead, the first sale would open the drawer. */
function pref(name: string): Store<string | null> {
  const known = prefs.get(name);
  if (known) return known;
  const read = () => getStringSync(keyOf(name));
  const store = createStore(read(), 'device');
  prefs.set(name, store);
  // Some ask while a browser's store is still closed, and says nothing of anything.
  void hydrateFastStorage().then(() => store.set((now) => now ?? read()));
  return store;
}

const asBool = (text: string | null): boolean | null => (text === '1' ? true : text === '0' ? false : null);

export const peekRawPref = (name: string): string | null => pref(name).get();
export const readBoolPrefSync = (name: string): boolean | null => asBool(peekRawPref(name));
export const peekBoolPref = (name: string, fallback: boolean): boolean => readBoolPrefSync(name) ?? fallback;
export const peekStrPref = (name: string, fallback: string): string => peekRawPref(name) ?? fallback;

/** For modules that read a setting while the program is still starting. */
export async function readRawPref(name: string): Promise<string | null> {
  await hydrateFastStorage();
  return peekRawPref(name);
}

export function setStrPref(name: string, text: string) {
  pref(name).set(text);
  try {
    setStringSync(keyOf(name), text);
  } catch (error) {
    console.warn('settings: kept only until the next start', name, error);
  }
}

export const setBoolPref = (name: string, on: boolean) => setStrPref(name, on ? '1' : '0');

export function removePref(name: string) {
  pref(name).set(null);
  try {
    deleteSync(keyOf(name));
  } catch (error) {
    console.warn('settings: removed only until the next start', name, error);
  }
}

export const subscribeRawPref = (name: string, listener: () => void) => pref(name).subscribe(listener);
export const useRawPref = (name: string): string | null => useStore(pref(name));

export function useBoolPref(name: string, fallback: boolean): [boolean, (on: boolean) => void] {
  const on = asBool(useRawPref(name)) ?? fallback;
  return [on, useCallback((next: boolean) => setBoolPref(name, next), [name])];
}

export function useTextPref(name: string, fallback: string): [string, (text: string) => void] {
  const text = useRawPref(name) ?? fallback;
  return [text, useCallback((next: string) => setStrPref(name, next), [name])];
}

/** With a list of allowed texts, any other one that is stored counts as not set. */
export function useStrPref<T extends string>(
  name: string,
  fallback: T,
  allowed?: readonly T[],
): [T, (text: T) => void] {
  const [text, set] = useTextPref(name, fallback);
  return [!allowed || allowed.includes(text as T) ? (text as T) : fallback, set];
}
