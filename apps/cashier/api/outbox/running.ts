import type { OutboxEntry, OutboxEntryKind } from './entry';

/** Work that sends entries: the drain, or the upload of receipt photos. The lists aren't edited under it. */
function createRuns() {
  let running = false;
  let waiting: (() => void)[] = [];
  return {
    /** Whoever starts a run wraps it in this. */
    track<T>(run: Promise<T>): Promise<T> {
      running = true;
      const settled = () => {
        running = false;
        const edits = waiting;
        waiting = [];
        for (const edit of edits) edit();
      };
      // First in line when the run ends, so that the next run cannot start before the edits.
      run.then(settled, settled);
      return run;
    },
    /** Does the edit in one go while nothing runs: at once, or as soon as the present run has ended. */
    between<T>(edit: () => T): Promise<T> {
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
    },
    /** Someone waits for the end of the run: it ends after the entry that it is sending. */
    isAwaited: () => waiting.length > 0,
  };
}

export const drainRuns = createRuns();
export const photoRuns = createRuns();

export const drainSettled = () => drainRuns.between(() => {});

interface Cancellation {
  clientEventId: string;
  kind?: OutboxEntryKind;
}

const cancellations = new Set<Cancellation>();

/** True from the call of `cancelEntry` until it is done: a run leaves such an entry where it is, unsent. */
export function isCancelling({ clientEventId, kind }: OutboxEntry): boolean {
  for (const each of cancellations)
    if (each.clientEventId === clientEventId && (!each.kind || each.kind === kind)) return true;
  return false;
}

export async function whileCancelling<T>(cancellation: Cancellation, work: () => Promise<T>): Promise<T> {
  cancellations.add(cancellation);
  try {
    return await work();
  } finally {
    cancellations.delete(cancellation);
  }
}
