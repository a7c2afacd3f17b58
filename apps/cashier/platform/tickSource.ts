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

/** Not while its timers run: each is cleared where it was set. Null goes back to the page's own. */
export function setTickSource(next: TimerProvider | null, nextKind = 'worker') {
  provider = next ?? pageTimers;
  kind = next ? nextKind : 'page';
}

export const tickSourceKind = () => kind;

export const tickSetInterval = (callback: () => void, ms: number) => provider.setInterval(callback, ms);
export const tickSetTimeout = (callback: () => void, ms: number) => provider.setTimeout(callback, ms);
export const tickClearInterval = (handle: unknown) => {
  if (handle != null) provider.clearInterval(handle);
};
export const tickClearTimeout = (handle: unknown) => {
  if (handle != null) provider.clearTimeout(handle);
};
