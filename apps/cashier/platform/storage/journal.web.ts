import type { Change } from './keyValueStore';

const PREFIX = 'meradin-fast.unsaved.';

/** One writer and its newest batch; every page that may write raises the fence. */
export interface Stamp {
  fence: number;
  batch: number;
}

/**
 * Changes that IndexedDB has not confirmed yet, kept in local storage so that closing or killing the page at
 * that moment loses nothing. It names the batch that will contain them: once that one is saved, they are old.
 */
export function writeJournal(storage: Storage, { fence, batch }: Stamp, changes: readonly Change[]): boolean {
  try {
    storage.setItem(PREFIX + fence, JSON.stringify([batch, changes]));
    return true;
  } catch {
    return false;
  }
}

/** What the last writer could not save any more. */
export function readJournal(storage: Storage, saved: Stamp): Change[] {
  try {
    const text = storage.getItem(PREFIX + saved.fence);
    const [batch, changes]: [number, Change[]] = JSON.parse(text ?? '[0,[]]');
    return batch > saved.batch ? changes : [];
  } catch (error) {
    // Torn by a power cut; what the database holds is whole.
    console.warn('storage: the last moments before the stop are unreadable', error);
    return [];
  }
}

export const clearJournal = (storage: Storage, fence: number) => storage.removeItem(PREFIX + fence);

/** Journals of writers that other writers have followed. */
export function clearOldJournals(storage: Storage, present: number) {
  for (const key of Object.keys(storage)) {
    if (key.startsWith(PREFIX) && key !== PREFIX + present) storage.removeItem(key);
  }
}
