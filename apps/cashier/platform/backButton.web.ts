/**
 * A browser's back button goes back in its history, and out of the till where nothing is left there. So each listener
 * gets an entry to go back from. Entries stay when their listener ends, for the next one: taking them away would
 * itself be a way back, which no one could tell from a press.
 */
const listeners: (() => boolean)[] = [];

/** How many of these entries lie below the present one. A reload keeps them. */
const entriesNow = (): number => Number(history.state?.backEntries ?? 0);
let entries = 0;

/** The listener that came last is asked first and answers true to keep the press. */
export function onBackButton(listener: () => boolean): () => void {
  if (listeners.length === 0) entries = entriesNow();
  listeners.push(listener);
  addMissingEntries();
  return () => {
    listeners.splice(listeners.lastIndexOf(listener), 1);
  };
}

function addMissingEntries(): void {
  while (entries < listeners.length) {
    entries += 1;
    history.pushState({ ...history.state, backEntries: entries }, '');
  }
}

globalThis.addEventListener?.('popstate', () => {
  const wentForward = entriesNow() >= entries;
  entries = entriesNow();
  if (wentForward) return;
  if (listeners.toReversed().some((listener) => listener())) {
    // Whoever goes back within itself wants to hear of the next press, too.
    setTimeout(addMissingEntries);
  } else if (entries > 0) {
    history.go(-entries);
    entries = 0;
  }
});

/** A browser needs no question before it leaves: the next press does it, and the way back is one press as well. */
export const leaveApp: (() => void) | null = null;
