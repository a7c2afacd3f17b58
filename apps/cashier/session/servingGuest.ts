import { createStore } from '../platform/createStore';

/** An order or money is in somebody's hands, a guest reads their change, or the till rests. */
export type Serving = 'guest' | 'change' | null;

/** The till says so for as long as it is drawn. */
export const serving = createStore<Serving>(null, 'device');

/** Resolves once the till rests, or turns to the next guest. */
export function guestServed(): Promise<void> {
  return new Promise((resolve) => {
    let before = serving.get();
    if (before === null) return resolve();
    const end = serving.subscribe(() => {
      const now = serving.get();
      if (now === null || (before === 'change' && now === 'guest')) {
        end();
        resolve();
      }
      before = now;
    });
  });
}
