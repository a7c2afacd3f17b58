import { isStorageDegraded, isStorageOutdated } from './storageHealth';

export interface SaveOverlayInput {
  /** The browser build. */
  web: boolean;
  /** The till is the screen in front. */
  tillActive: boolean;
  degraded: boolean;
  paymentInProgress: boolean;
  sendableQueued: boolean;
  unconfirmedQueue: boolean;
}

/** Whether the till is covered by the notice that it can't save, and whether a reload would lose nothing. */
export function saveOverlayState(input: SaveOverlayInput): { show: boolean; offerReload: boolean } {
  const show = input.web && input.tillActive && input.degraded && !input.paymentInProgress;
  return { show, offerReload: show && !input.sendableQueued && !input.unconfirmedQueue };
}

export interface SaveGuardCopy {
  connection: 'connected' | 'offline' | 'offlineWaiting' | 'offlineHeld' | 'sending' | 'held' | 'unconfirmed';
  footer: 'reloadSafe' | 'reloadBlocked' | 'reloadUnconfirmed';
  showUnsaved: boolean;
  countPlace: 'header' | 'row';
}

/** What the notice says: `pending` writes this till could send, `otherQueued` wait for another business. */
export function saveGuardCopy(input: {
  pending: number;
  unconfirmed: boolean;
  online: boolean;
  otherQueued: number;
}): SaveGuardCopy {
  const { unconfirmed, online } = input;
  const waiting = input.pending > 0;
  const held = input.otherQueued > 0;
  const whenOnline = waiting ? 'sending' : held ? 'held' : 'connected';
  const whenOffline = waiting ? 'offlineWaiting' : held ? 'offlineHeld' : 'offline';
  return {
    connection: unconfirmed ? 'unconfirmed' : online ? whenOnline : whenOffline,
    footer: waiting ? 'reloadBlocked' : unconfirmed ? 'reloadUnconfirmed' : 'reloadSafe',
    showUnsaved: waiting || unconfirmed,
    countPlace: waiting ? 'header' : 'row',
  };
}

/** The texts before and after the count, which is drawn between them. */
export function splitAtCount(text: string): [before: string, after: string] {
  const at = text.indexOf('{n}');
  return at < 0 ? ['', ` ${text}`] : [text.slice(0, at), text.slice(at + 3)];
}

const ALLOWANCE_MS = 10_000;
let allowance: ReturnType<typeof setTimeout> | undefined;

/** The page is about to be left on purpose: the browser need not ask. Returns the function that takes it back. */
export function allowNextUnload(durationMs = ALLOWANCE_MS): () => void {
  clearTimeout(allowance);
  const mine = setTimeout(end, durationMs);
  allowance = mine;
  function end() {
    // A newer allowance outlasts an older one.
    if (allowance !== mine) return;
    clearTimeout(mine);
    allowance = undefined;
  }
  return end;
}

export interface LeaveProbe {
  queuedSendable: () => boolean;
  unconfirmedQueue: () => boolean;
  paymentInProgress: () => boolean;
}

export function shouldWarnOnLeave(probe: LeaveProbe): boolean {
  if (allowance !== undefined) return false;
  // Another tab goes on with the queue: closing this one loses nothing of it.
  const left = isStorageOutdated() ? [] : [probe.queuedSendable, probe.unconfirmedQueue];
  return (
    (isStorageDegraded() && !isStorageOutdated()) ||
    [...left, probe.paymentInProgress].some((holds) => {
      try {
        return holds();
      } catch {
        // Better one question too many than a lost sale.
        return true;
      }
    })
  );
}

/** Makes the browser ask before unsent or unsaved work is left behind. Returns the function that ends it. */
export function installLeaveGuard(
  page: Pick<Window, 'addEventListener' | 'removeEventListener'>,
  probe: LeaveProbe,
): () => void {
  const ask = (event: BeforeUnloadEvent) => {
    if (!shouldWarnOnLeave(probe)) return;
    event.preventDefault();
    event.returnValue = '';
  };
  page.addEventListener('beforeunload', ask);
  return () => page.removeEventListener('beforeunload', ask);
}
