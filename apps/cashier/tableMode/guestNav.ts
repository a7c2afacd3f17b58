import { createStore, useStore } from '../platform/createStore';

/** Begins to hand the device to guests; for as long as a till is there that can do it. */
const starters = createStore<readonly (() => void)[]>([], 'device');

/** Returns the function that takes it back. */
export function registerGuestStart(start: () => void): () => void {
  starters.set((all) => [...all, start]);
  return () => starters.set((all) => all.filter((each) => each !== start));
}

export const useGuestStart = (): (() => void) | undefined => useStore(starters, (all) => all.at(-1));
