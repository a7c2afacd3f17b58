import type { OutboxEntry } from './queue/entry';

let running = false;
let waiting: (() => void)[] = [];

/** The engine wraps each drain in this. */
export function trackDrain<T>(drain: Promise<T>): Promise<T> {
  running = true;
  const settled = () => {
    running = false;
    const edits = waiting;
    waiting = [];
    for (const edit of edits) edit();
  };
  // First in line when the drain ends, so that the next one cannot begin before the edits.
  drain.then(settled, settled);
  return drain;
}

/**
 * Edits the lists while no drain works on them: at once, or as soon as the present one has ended.
 * Never from within a drain, which would wait for itself.
 */
export function betweenDrains<T>(edit: () => T): Promise<T> {
  return new Promise((resolve, reject) => {
    const attempt = () => {
      try {
        resolve(edit());
      } catch (error) {
        reject(error);
      }
    };
    if (running) waiting.push(attempt);
    else attempt();
  });
}

export const drainSettled = () => betweenDrains(() => {});

/** Someone waits for the drain: it ends after the entry that it is sending, and goes on later. */
export const isDrainAwaited = () => waiting.length > 0;

const cancelled = new Set<(entry: OutboxEntry) => boolean>();

/** True from the call of `cancelEntry` until it is done: a drain leaves such an entry where it is, unsent. */
export const isCancelling = (entry: OutboxEntry) => [...cancelled].some((isMeant) => isMeant(entry));

export async function whileCancelling<T>(
  isMeant: (entry: OutboxEntry) => boolean,
  work: () => Promise<T>,
): Promise<T> {
  cancelled.add(isMeant);
  try {
    return await work();
  } finally {
    cancelled.delete(isMeant);
  }
}
