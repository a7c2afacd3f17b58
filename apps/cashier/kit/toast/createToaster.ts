import { createStore } from '../../platform/createStore';
import { guestToastsHeld, subscribeGuestScreen } from '../modal/guestScreenHolds';

export type ToastTone = 'info' | 'success' | 'warn' | 'danger';

export interface ToastOptions {
  tone?: ToastTone;
  /**
   * Of what comes by itself, or beside the answer to a press.
   *
   * "mustAct": somebody has to know it, and nobody is told again. It stands for its whole time: what a press answers
   * meanwhile only covers it. It waits itself while another such notice stands, or an undo.
   *
   * "news": good to know at most, or found behind the bell as well. It never takes the place of what somebody may be
   * reading, or about to press, and is left out when it would come too late.
   */
  kind?: 'mustAct' | 'news';
  /** How long it stands; a countdown decides instead when there is one. */
  ms?: number;
  /** Most often an undo. */
  action?: { label: string; onPress: () => void };
  countdownSec?: number;
  /** What its action would undo can't be changed any more once somebody pays. */
  endsWithPayment?: boolean;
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
/** Whoever presses twice must not reach the button of the next one. */
const GAP_MS = 500;
/** What has stood for all but this long was read. */
const READ_MS = 1000;
/** Afterwards it is no news any more. */
const NEWS_MS = 10_000;

function timeOf({ countdownSec, ms, kind, tone }: ToastOptions): number {
  if (countdownSec !== undefined) return countdownSec * 1000;
  return ms ?? (kind === 'mustAct' ? 7000 : tone === 'danger' ? 4200 : 2500);
}

/** Not the bare outcome of a press. */
const takesItsTime = ({ action, kind, ms }: ToastOptions): boolean =>
  kind !== 'news' && (action !== undefined || kind === 'mustAct' || ms !== undefined);

export type Toaster = ReturnType<typeof createToaster>;

/**
 * Shows one toast at a time: the answer to the last press at once, and what somebody has to act on for its whole time
 * besides. Those that come while a guest holds the device wait, and follow one by one.
 */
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
  /** What stays, and isn't on the screen now, with the time that it has left in `ms`. */
  let staying: Request[] = [];
  let news: (Request & { at: number }) | undefined;
  let following: ReturnType<typeof setTimeout> | undefined;

  function take(isMeant: (toast: Toast) => boolean) {
    const toast = current.get();
    if (!toast || !isMeant(toast)) return;
    current.set(null);
    follow();
  }
  const hide = (id: number) => take((toast) => toast.id === id);

  function follow() {
    clearTimeout(following);
    if (staying.length > 0 || news) following = setTimeout(showKept, GAP_MS);
  }

  function showKept() {
    if (guestToastsHeld() || replay !== undefined || current.get()) return;
    const [next, ...rest] = staying;
    if (next) {
      staying = rest;
      return showNow(next);
    }
    const last = news;
    news = undefined;
    if (last && Date.now() - last.at < NEWS_MS) showNow(last);
  }

  /** Puts aside what is about to be covered, if somebody still has to read it. */
  function keepStaying(cover?: string) {
    const toast = current.get();
    if (toast?.kind !== 'mustAct' || !lastShown || toast.message === cover) return;
    const ms = timeOf(toast) - (Date.now() - toast.startedAtMs);
    if (ms < READ_MS) return;
    staying = [{ message: toast.message, options: { ...lastShown.options, ms } }, ...staying];
  }

  function showNow(request: Request) {
    const { message, options } = request;
    const { tone = 'info' } = options;
    keepStaying(message);
    lastShown = request;
    lastId += 1;
    const id = lastId;
    current.set({ ...options, id, message, tone, startedAtMs: Date.now() });
    clearTimeout(dismissal);
    dismissal = setTimeout(() => hide(id), timeOf(options));
  }

  function replayNext() {
    replay = undefined;
    if (guestToastsHeld()) return;
    const [next, ...rest] = waiting;
    if (!next) return follow();
    waiting = rest;
    showNow(next);
    replay = setTimeout(replayNext, REPLAY_EVERY_MS);
  }

  function followGuestScreen() {
    if (!guestToastsHeld()) {
      if (replay === undefined) replayNext();
      return;
    }
    keepStaying();
    const isKept = current.get()?.kind === 'mustAct';
    if (current.get() && !isKept && lastShown && waiting[0]?.message !== lastShown.message) {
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
      const toast = current.get();
      if (options.kind === 'news' && ((toast && toast.kind !== 'news') || staying.length > 0)) {
        news = { message, options, at: Date.now() };
        return;
      }
      const isLate = guestToastsHeld() || replay !== undefined;
      if (
        options.kind === 'mustAct' &&
        (isLate || (toast && toast.message !== message && takesItsTime(toast)))
      ) {
        staying = [...staying.filter((each) => each.message !== message), { message, options }];
        staying = staying.slice(-MAX_WAITING);
        return;
      }
      if (!isLate) {
        showNow({ message, options });
      } else if (waiting.at(-1)?.message !== message) {
        waiting = [...waiting, { message, options }].slice(-MAX_WAITING);
      }
    },

    /** Takes back the message when it is the one that shows, or would come back. */
    clear(message: string): void {
      staying = staying.filter((each) => each.message !== message);
      if (news?.message === message) news = undefined;
      take((toast) => toast.message === message);
    },

    /** Somebody pays: takes back what only says that something went well, or would change the sum. */
    goOn(): void {
      take(
        ({ tone, action, endsWithPayment }) => tone === 'success' && (!action || endsWithPayment === true),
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
        clearTimeout(following);
        clearTimeout(replay);
        replay = undefined;
      };
    },
  };
}
