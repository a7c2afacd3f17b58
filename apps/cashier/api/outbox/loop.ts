import { allOf } from '../../platform/allOf';
export const DRAIN_HEARTBEAT_MS = 25_000;
export const DISCONNECTED_RETRY_FIRST_MS = 30_000;
export const DISCONNECTED_RETRY_MAX_MS = 120_000;

export interface DrainLoopServices {
  drain: () => Promise<unknown>;
  /** How many entries are queued. */
  pendingCount: () => Promise<number>;
  online: () => boolean;
  deviceConnected: () => boolean;
  /** For how long requests of people still go first. */
  holdOffMs: () => number;
  probeNow: () => void;
  /** These return the function that ends them. */
  onReconnect: (callback: () => void) => () => void;
  onForeground: (callback: () => void) => () => void;
  every: (callback: () => void, ms: number) => () => void;
  later: (callback: () => void, ms: number) => () => void;
  now?: () => number;
  random?: () => number;
}

/** Sends what is queued by itself: at once when the server answers, ever more rarely while it doesn't. */
export function startDrainLoop(services: DrainLoopServices): () => void {
  const { every, now = Date.now, random = Math.random } = services;
  let isAlive = true;
  let isCounting = false;
  let running = 0;
  let retryDelay = DISCONNECTED_RETRY_FIRST_MS;
  let nextRetry: number | null = null;
  let delayed: { cancel?: () => void } | null = null;

  function start() {
    running += 1;
    const settled = () => {
      running -= 1;
    };
    services.drain().then(settled, settled);
  }

  const scheduleRetry = () => {
    nextRetry = now() + Math.round(retryDelay * (0.8 + 0.4 * random()));
  };

  function plan(): 'now' | 'soon' | 'wait' {
    if (services.online() || services.deviceConnected()) {
      nextRetry = null;
      retryDelay = DISCONNECTED_RETRY_FIRST_MS;
      return services.online() ? 'now' : 'soon';
    }
    if (nextRetry !== null && now() >= nextRetry) {
      retryDelay = Math.min(retryDelay * 2, DISCONNECTED_RETRY_MAX_MS);
      scheduleRetry();
      return 'now';
    }
    if (nextRetry === null) scheduleRetry();
    return 'wait';
  }

  /** Tills that lost the server together shouldn't all ask it in the same moment. */
  function startSoon() {
    const mine: { cancel?: () => void } = {};
    delayed = mine;
    mine.cancel = services.later(
      () => {
        delayed = null;
        start();
      },
      0.2 * random() * DRAIN_HEARTBEAT_MS,
    );
  }

  /** People go first, and what is queued right behind them, not at the next beat. */
  function lookAgainIn(ms: number) {
    const mine: { cancel?: () => void } = {};
    delayed = mine;
    mine.cancel = services.later(() => {
      delayed = null;
      void drainIfQueued();
    }, ms);
  }

  async function drainIfQueued() {
    if (running > 0 || delayed || isCounting) return;
    isCounting = true;
    const count = await services.pendingCount().catch(() => 0);
    isCounting = false;
    if (!isAlive || count === 0) return;
    const held = services.holdOffMs();
    if (held > 0) return lookAgainIn(held);
    const when = plan();
    if (when === 'now') start();
    if (when === 'soon') startSoon();
  }

  const ends = [
    every(() => void drainIfQueued(), DRAIN_HEARTBEAT_MS),
    services.onReconnect(start),
    services.onForeground(() => {
      services.probeNow();
      start();
    }),
  ];
  void drainIfQueued();

  return () => {
    isAlive = false;
    delayed?.cancel?.();
    allOf(ends)();
  };
}
