import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { createStore } from '../platform/createStore';

/** How an outlet wants its table mode, in which guests order on the till. */
export interface MejaPrefs {
  sound: boolean;
  reduceMotion: boolean;
  /** How long the "order placed" page stands; 0 leaves it until it is touched. */
  successMs: number;
  ringWhenAlone: boolean;
  tillSound: boolean;
}

const keyOf = (outletId: string) => `meradin.meja.prefs.${outletId}`;
const saves = createStore(0, 'device');
export const subscribeMejaPrefs = saves.subscribe;

export function readMejaPrefs(outletId: string): MejaPrefs {
  const stored = storedPrefs(outletId);
  return {
    sound: stored.sound === true,
    reduceMotion: stored.reduceMotion === true,
    successMs: stored.successMs === 0 ? 0 : 8000,
    ringWhenAlone: stored.ringWhenAlone !== false,
    tillSound: stored.tillSound !== false,
  };
}

function storedPrefs(outletId: string): Partial<Record<keyof MejaPrefs, unknown>> {
  try {
    return JSON.parse(getStringSync(keyOf(outletId)) ?? '{}') ?? {};
  } catch {
    return {};
  }
}

export function saveMejaPrefs(outletId: string, changes: Partial<MejaPrefs>): MejaPrefs {
  const next = { ...readMejaPrefs(outletId), ...changes };
  try {
    setStringSync(keyOf(outletId), JSON.stringify(next));
  } catch (error) {
    console.warn('table mode: a setting was not kept', error);
  }
  saves.set((count) => count + 1);
  return next;
}
