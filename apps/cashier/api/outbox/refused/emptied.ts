import {
  attendancePendingCount,
  ownPendingCount,
  subscribeAttendancePending,
  subscribeOwnPending,
} from '../queue/counts';

interface EmptiedOptions {
  subscribe?: (listener: (count: number) => void) => () => void;
  initialCount?: () => Promise<number>;
  throttleMs?: number;
}

/** Calls back when the last entry has gone, at most once in `throttleMs`. Returns the function that ends it. */
export function watchOutboxEmptied(
  callback: () => void,
  {
    subscribe = subscribeOwnPending,
    initialCount = ownPendingCount,
    throttleMs = 30_000,
  }: EmptiedOptions = {},
): () => void {
  let last: number | null = null;
  let calledAt = Number.NEGATIVE_INFINITY;
  let delayed: ReturnType<typeof setTimeout> | undefined;

  const call = () => {
    delayed = undefined;
    calledAt = performance.now();
    callback();
  };
  const end = subscribe((count) => {
    const isEdge = last !== null && last > 0 && count === 0;
    last = count;
    if (isEdge && delayed === undefined) {
      const wait = calledAt + throttleMs - performance.now();
      if (wait <= 0) call();
      else delayed = setTimeout(call, wait);
    }
  });
  initialCount().then(
    (count) => {
      last ??= count;
    },
    () => {},
  );
  return () => {
    clearTimeout(delayed);
    end();
  };
}

/** The same for clock-ins and clock-outs. */
export const watchAttendanceDrained = (callback: () => void, options: EmptiedOptions = {}) =>
  watchOutboxEmptied(callback, {
    subscribe: subscribeAttendancePending,
    initialCount: attendancePendingCount,
    ...options,
  });
