import { createStore, useStore } from '../../platform/createStore';

export type SaveStatus = 'idle' | 'saving' | 'saved' | 'queued' | 'failed';
/** What became of one write. "none" is nothing worth telling, "queued" is sent later. */
export type SaveOutcome = 'none' | 'saved' | 'queued' | 'failed';

export const SAVED_LINGER_MS = 2000;

const RANK: Record<SaveOutcome, number> = { none: -1, saved: 0, queued: 1, failed: 2 };

const status = createStore<SaveStatus>('idle', 'device');
export const getSaveStatus = status.get;
export const useSaveStatus = () => useStore(status);

/** Writes that overlap are one batch, told by its worst outcome. */
let pending = 0;
let worst: SaveOutcome = 'none';
/** A reset forgets the writes before it. */
let generation = 0;
let linger: ReturnType<typeof setTimeout> | undefined;
/** Tells of a write whose page is gone. */
let tellFailure: ((error: unknown) => void) | undefined;
let isShown = true;
let shownSince = 0;

function show(next: SaveStatus) {
  clearTimeout(linger);
  shownSince = Date.now();
  status.set(next);
}

/**
 * For another page of the settings: how the last save ended belongs to the one before. What has just been said stays, since
 * a text may be saved by leaving its page.
 */
export function forgetReadStatus(): void {
  if (pending === 0 && Date.now() - shownSince >= SAVED_LINGER_MS) show('idle');
}

function settle(startedIn: number, outcome: SaveOutcome, error?: unknown) {
  const isOfFormerPage = startedIn !== generation;
  if (outcome === 'failed' && (isOfFormerPage || !isShown)) tellFailure?.(error);
  if (isOfFormerPage) return;
  pending -= 1;
  if (RANK[outcome] > RANK[worst]) worst = outcome;
  if (pending > 0) return;
  show(worst === 'none' ? 'idle' : worst);
  if (worst === 'saved') linger = setTimeout(() => show('idle'), SAVED_LINGER_MS);
}

/** Shows a write in the save status and gives it back: its failure is still the caller's to handle. */
export function trackSave<T>(write: Promise<T>, classify?: (result: T) => SaveOutcome): Promise<T> {
  const startedIn = generation;
  if (pending === 0) worst = 'none';
  pending += 1;
  show('saving');
  write
    .then((result) => (classify ? classify(result) : 'saved'))
    .then(
      (outcome) => settle(startedIn, outcome),
      (error) => settle(startedIn, 'failed', error),
    );
  return write;
}

/**
 * For a settings screen that opens or closes. Whoever closes it says how to tell of writes that fail afterwards: a field
 * may be saved only by being left with its page.
 */
export function resetSaveStatus(onFailure?: (error: unknown) => void): void {
  tellFailure = onFailure ?? tellFailure;
  isShown = !onFailure;
  generation += 1;
  pending = 0;
  worst = 'none';
  show('idle');
}
