/** What sets timers: the page itself, or something that a hidden page doesn't slow down. */
export interface TimerProvider {
  setInterval: (callback: () => void, ms: number) => unknown;
  clearInterval: (handle: unknown) => void;
  setTimeout: (callback: () => void, ms: number) => unknown;
  clearTimeout: (handle: unknown) => void;
}

export const pageTimers: TimerProvider = {
  setInterval: (callback, ms) => setInterval(callback, ms),
  clearInterval: (handle) => clearInterval(handle as number),
  setTimeout: (callback, ms) => setTimeout(callback, ms),
  clearTimeout: (handle) => clearTimeout(handle as number),
};

let provider = pageTimers;
let kind = 'page';

/** Null goes back to the page's own. Timers that run stay with who set them. */
export function setTickSource(next: TimerProvider | null, nextKind = 'worker') {
  provider = next ?? pageTimers;
  kind = next ? nextKind : 'page';
}

export const tickSourceKind = () => kind;

class Tick {
  constructor(readonly end: () => void) {}
}

export function tickSetInterval(callback: () => void, ms: number): Tick {
  const by = provider;
  const timer = by.setInterval(callback, ms);
  return new Tick(() => by.clearInterval(timer));
}

export function tickSetTimeout(callback: () => void, ms: number): Tick {
  const by = provider;
  const timer = by.setTimeout(callback, ms);
  return new Tick(() => by.clearTimeout(timer));
}

/** No timer is fine, too. */
export const tickClearInterval = (handle: unknown) => {
  if (handle instanceof Tick) handle.end();
};
export const tickClearTimeout = tickClearInterval;
