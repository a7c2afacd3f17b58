import type { Store } from '../../platform/createStore';

/** Counts one holder more. The function it returns lets go; calling it again does nothing. */
export function hold(holders: Store<number>): () => void {
  holders.set((count) => count + 1);
  let holding = true;
  return () => {
    if (!holding) return;
    holding = false;
    holders.set((count) => count - 1);
  };
}
