/** After the whole root was drawn anew, restored views wait this long before they open anything. */
export const REOPEN_QUIET_MS = 700;

let lastMount = 0;
let generation = 0;
const listeners = new Set<() => void>();

export function noteRootMount(now = Date.now()): void {
  lastMount = now;
  generation += 1;
  // After the mount's own work, and before any timer or event.
  if (listeners.size > 0) queueMicrotask(() => [...listeners].forEach((listener) => void listener()));
}

export function onRootMount(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const lastRootMountAt = () => lastMount;
export const rootGeneration = () => generation;

export const rootQuietIn = (now = Date.now()) =>
  lastMount === 0 ? 0 : Math.max(0, lastMount + REOPEN_QUIET_MS - now);

export function resetRootQuiet(): void {
  lastMount = 0;
}
