import { createStore } from '../../platform/createStore';
import { guestToastsHeld, subscribeGuestScreen } from '../modal/guestScreenHolds';

export type ToastTone = 'info' | 'success' | 'warn' | 'danger';

export interface ToastOptions {
  tone?: ToastTone;
  /** How long it stands; a countdown decides instead when there is one. */
  ms?: number;
  /** Most often an undo. */
  action?: { label: string; onPress: () => void };
  countdownSec?: number;
  /** What its action would undo can't be changed any more once somebody pays. */
  endsWithPayment?: boolean;
  /** Good to know at most: it never takes the place of what somebody may be reading, or about to press. */
  givesWay?: boolean;
  icon?: 'qr';
  /** The message takes as many lines as it needs. */
  wrap?: boolean;
}

export interface Toast extends ToastOptions {
  id: number;
  message: string;
  tone: ToastTone;
  startedAtMs: number;
}

interface Request {
  message: string;
  options: ToastOptions;
}

const MAX_WAITING = 12;
const REPLAY_EVERY_MS = 2700;

export type Toaster = ReturnType<typeof createToaster>;

/** Shows one toast at a time. Those that come while a guest holds the device wait, and follow one by one. */
export function createToaster() {
  const current = createStore<Toast | null>(null, 'device');
  const hosts = createStore<readonly object[]>([], 'device');
  const height = createStore(0, 'device');
  let lastId = 0;
  let lastShown: Request | undefined;
  let waiting: Request[] = [];
  let dismissal: ReturnType<typeof setTimeout> | undefined;
  /** Set for as long as waiting toasts follow each other: new ones queue up behind them. */
  let replay: ReturnType<typeof setTimeout> | undefined;

  const hide = (id: number) => current.set((toast) => (toast?.id === id ? null : toast));

  function showNow(request: Request) {
    const { message, options } = request;
    const { tone = 'info', countdownSec } = options;
    lastShown = request;
    lastId += 1;
    const id = lastId;
    current.set({ ...options, id, message, tone, startedAtMs: Date.now() });
    clearTimeout(dismissal);
    const ms =
      countdownSec === undefined ? (options.ms ?? (tone === 'danger' ? 4200 : 2500)) : countdownSec * 1000;
    dismissal = setTimeout(() => hide(id), ms);
  }

  function replayNext() {
    replay = undefined;
    if (guestToastsHeld()) return;
    const [next, ...rest] = waiting;
    if (!next) return;
    waiting = rest;
    showNow(next);
    replay = setTimeout(replayNext, REPLAY_EVERY_MS);
  }

  function followGuestScreen() {
    if (!guestToastsHeld()) {
      if (replay === undefined) replayNext();
      return;
    }
    if (current.get() && lastShown && waiting[0]?.message !== lastShown.message) {
      // What it would undo may be long past when it shows again.
      const { action, countdownSec, ...options } = lastShown.options;
      waiting = [{ message: lastShown.message, options }, ...waiting].slice(0, MAX_WAITING);
    }
    current.set(null);
  }

  return {
    current,
    hosts,
    /** Of what stands at the top of a phone's sheet, which makes room for it; else 0. */
    height,
    hide,

    show(message: string, options: ToastOptions = {}): void {
      if (options.givesWay && current.get()) return;
      if (!guestToastsHeld() && replay === undefined) {
        showNow({ message, options });
      } else if (waiting.at(-1)?.message !== message) {
        waiting = [...waiting, { message, options }].slice(-MAX_WAITING);
      }
    },

    /** Takes back the message when it is the one that shows. */
    clear(message: string): void {
      current.set((toast) => (toast?.message === message ? null : toast));
    },

    /** Somebody pays: takes back what only says that something went well, or would change the sum. */
    goOn(): void {
      current.set((toast) =>
        toast?.tone === 'success' && (!toast.action || toast.endsWithPayment) ? null : toast,
      );
    },

    /** The host that came last stands in the window on top. */
    addHost(host: object): () => void {
      hosts.set((all) => [...all, host]);
      return () => hosts.set((all) => all.filter((each) => each !== host));
    },

    start(): () => void {
      const end = subscribeGuestScreen(followGuestScreen);
      return () => {
        end();
        clearTimeout(dismissal);
        clearTimeout(replay);
        replay = undefined;
      };
    },
  };
}
