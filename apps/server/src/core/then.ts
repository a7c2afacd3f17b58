import type { Db } from './store/store.ts';

/** When and where something happened that a queue tells of. */
export interface Then {
  at: string;
  /** The till that it happened at. */
  deviceId: string | undefined;
}

const thens = new WeakMap<Db, Then>();

/** All that is asked through this very `db` from now on is about that moment. */
export const speakOf = (db: Db, then: Then): void => void thens.set(db, then);

/** Undefined where somebody does it right now. */
export const thenOf = (db: Db): Then | undefined => thens.get(db);
