import type { MenuBookData } from './bookTypes';
import {
  type CallReason,
  type GuestBill,
  type GuestRound,
  type GuestRoundResult,
  type HapticKind,
  type HostMessage,
  type MenuBookMessage,
  parseRuntimeMessage,
} from './messages';

/** What the till does for the guests. Read at each call, so that it may change while the page stands. */
export interface MejaHostActions {
  /** Rejects when nobody knows what became of the order: the page sends the same one again. */
  placeOrder: (round: GuestRound) => Promise<GuestRoundResult>;
  callWaiter: (reason: CallReason) => Promise<{ retryAfterS: number; devices: number }>;
  tableBill: () => GuestBill | Promise<GuestBill>;
  onExit: (exit: Extract<MenuBookMessage, { t: 'exit' }>) => void;
  onHaptic?: (kind: HapticKind) => void;
}

const PROBE_MS = 5_000;
/** So many unanswered in a row, and nobody can use the page any more. */
const MISSES = 3;

/** Stands between the page of a table and the till. One for each page: a reloaded one gets a new host. */
export function createMejaHost(host: {
  send: (message: HostMessage) => void;
  onFrozen: (isFrozen: boolean) => void;
  actions: () => MejaHostActions;
}) {
  const { send, onFrozen, actions } = host;
  const answers = new Map<string, HostMessage | 'underWay'>();
  let timer: ReturnType<typeof setInterval> | undefined;
  let isStopped = false;
  let isVisible = true;
  let probes = 0;
  let missed = 0;
  let menu: MenuBookData | undefined;

  const tell = (message: HostMessage) => {
    if (!isStopped) send(message);
  };

  function probe(): void {
    if (!isVisible) return;
    if (missed === MISSES) onFrozen(true);
    missed += 1;
    probes += 1;
    tell({ t: 'ping', n: probes });
  }

  async function refreshOrders(): Promise<void> {
    try {
      tell({ t: 'bill', bill: await actions().tableBill() });
    } catch (error) {
      console.warn('menu book: the guests’ bill could not be read', error);
    }
  }

  async function place({ cid, lines, note }: GuestRound): Promise<void> {
    const known = answers.get(cid);
    if (known === 'underWay') return;
    if (known?.t === 'placed') return tell(known);
    answers.set(cid, 'underWay');
    let answer: HostMessage;
    try {
      const result = await actions().placeOrder({ cid, lines, ...(note && { note }) });
      answer = result.ok
        ? { t: 'placed', cid, lineIds: result.lineIds, stand: result.stand }
        : { t: 'refused', cid, code: result.code, ...(result.itemIds && { itemIds: result.itemIds }) };
    } catch (error) {
      console.warn('menu book: nobody knows what became of an order', error);
      answer = { t: 'unanswered', cid };
    }
    answers.set(cid, answer);
    tell(answer);
    if (answer.t === 'placed') await refreshOrders();
  }

  async function call(reason: CallReason): Promise<void> {
    try {
      tell({ t: 'called', reason, ...(await actions().callWaiter(reason)) });
    } catch (error) {
      const { retry_after_s: wait } = (error as { body?: { retry_after_s?: unknown } } | null)?.body ?? {};
      tell({ t: 'callFailed', reason, ...(typeof wait === 'number' && { retryAfterS: wait }) });
    }
  }

  function check(cid: string): void {
    const known = answers.get(cid);
    if (known !== 'underWay') tell(known ?? { t: 'unanswered', cid });
  }

  return {
    start() {
      timer ??= setInterval(probe, PROBE_MS);
    },
    stop() {
      isStopped = true;
      clearInterval(timer);
    },
    setOnline: (online: boolean) => tell({ t: 'online', online }),
    /** A page in the background answers nothing, and isn't frozen for it. */
    setVisible(visible: boolean) {
      isVisible = visible;
      missed = 0;
      tell({ t: 'visible', visible });
    },
    refreshOrders,
    /** Also for a page that isn't ready yet. */
    setMenu(data: MenuBookData) {
      menu = data;
      tell({ t: 'menu', data });
    },

    onRuntimeMessage(data: unknown) {
      const message = parseRuntimeMessage(data);
      if (!message || isStopped) return;
      // Whatever the page says, it lives.
      if (missed > MISSES) onFrozen(false);
      missed = 0;
      if (message.t === 'ready' && menu) tell({ t: 'menu', data: menu });
      if (message.t === 'submit') void place(message);
      else if (message.t === 'call') void call(message.reason);
      else if (message.t === 'check') check(message.cid);
      else if (message.t === 'exit') actions().onExit(message);
      else if (message.t === 'haptic') actions().onHaptic?.(message.kind);
      else if (message.t !== 'pong' && message.t !== 'fail') void refreshOrders();
    },
  };
}

export type MejaHost = ReturnType<typeof createMejaHost>;
