export interface LatestWinsOptions<Value, Result> {
  send: (value: Value) => Promise<Result>;
  onSaved: (result: Result) => void;
  /** What waited is dropped: put every control back to the stored values. */
  onFailed: (error: unknown) => void;
  onIdle: () => void;
  /** Combines a value that still waits with a newer one; else the newer one replaces it. */
  merge?: (waiting: Value, newer: Value) => Value;
}

/** Saves a value that keeps changing, with one request on its way at most. */
export function createLatestWinsQueue<Value, Result>(options: LatestWinsOptions<Value, Result>) {
  let waiting: { value: Value } | null = null;
  let busy = false;

  async function drain() {
    if (busy) return;
    busy = true;
    try {
      while (waiting) {
        const { value }: { value: Value } = waiting;
        waiting = null;
        options.onSaved(await options.send(value));
      }
    } catch (error) {
      waiting = null;
      options.onFailed(error);
    } finally {
      busy = false;
      options.onIdle();
      // Pushed by `onFailed`, while this run was still ending.
      if (waiting) void drain();
    }
  }

  return {
    push(value: Value) {
      waiting = { value: waiting && options.merge ? options.merge(waiting.value, value) : value };
      void drain();
    },
    get busy() {
      return busy;
    },
  };
}
