import { type ComponentType, type LazyExoticComponent, lazy, useCallback, useRef, useState } from 'react';

/** Runs at most `most` jobs at once, in the order given. */
export function createLimiter(most: number) {
  const waiting: (() => void)[] = [];
  let running = 0;

  function next() {
    if (running >= most) return;
    const start = waiting.shift();
    if (!start) return;
    running += 1;
    start();
    next();
  }

  return <T>(job: () => Promise<T>): Promise<T> =>
    new Promise<T>((resolve, reject) => {
      waiting.push(() => {
        // A job that throws before it gives a promise must free its place, too.
        const work = new Promise<T>((settle) => settle(job()));
        work.then(resolve, reject).finally(() => {
          running -= 1;
          next();
        });
      });
      next();
    });
}

/** Calls `f` at the first trigger of a burst and then once for each window in which more came. */
export function createCoalescer(f: () => void, windowMs: number) {
  let open: ReturnType<typeof setTimeout> | undefined;
  let again = false;

  function run() {
    again = false;
    open = setTimeout(() => {
      open = undefined;
      if (again) run();
    }, windowMs);
    f();
  }

  return {
    trigger() {
      if (open === undefined) run();
      else again = true;
    },
    cancel() {
      clearTimeout(open);
      open = undefined;
      again = false;
    },
  };
}

/** Tells the newest of several reads that overlap. Only re-reads after a change have a time limit. */
export function createFreshGate(limitMs: number) {
  let generation = 0;
  const timers = new Set<ReturnType<typeof setTimeout>>();

  function begin(): { generation: number; signal?: AbortSignal; done: () => void } {
    if (generation === 0) return { generation, done: () => {} };
    const limit = new AbortController();
    const timer = setTimeout(() => {
      timers.delete(timer);
      limit.abort();
    }, limitMs);
    timers.add(timer);
    return {
      generation,
      signal: limit.signal,
      done() {
        clearTimeout(timer);
        timers.delete(timer);
      },
    };
  }

  return {
    begin,
    invalidate() {
      generation += 1;
    },
    isNewest: (taken: number) => taken === generation,
    dispose() {
      for (const timer of timers) clearTimeout(timer);
      timers.clear();
    },
  };
}

/** A state that doesn't redraw when it is set to the same value again, or to one with the same JSON. */
export function useSameValueState<T>(initial: T): [T, (next: T) => void] {
  const [value, setValue] = useState(initial);
  const present = useRef(initial);
  const set = useCallback((next: T) => {
    if (Object.is(next, present.current) || JSON.stringify(next) === JSON.stringify(present.current)) return;
    present.current = next;
    setValue(() => next);
  }, []);
  return [value, set];
}

/** A large screen, loaded when it is first opened. The way to have it at once is not used on any platform. */
export const lazyOrEager = <P extends object>(
  _atOnce: () => ComponentType<P>,
  load: () => Promise<{ default: ComponentType<P> }>,
): LazyExoticComponent<ComponentType<P>> => lazy(load);

let moments = 0;
/** Tells what came first, also within one millisecond. */
export const nextMoment = (): number => ++moments;
