import type { DrainResult } from './outbox/outcome';

/** What a person is told of a sending that they asked for. */
export interface SyncToast {
  key: string;
  vars?: { n: number };
  tone: 'success' | 'danger' | 'warn' | 'info';
  ms?: number;
}

type Counts = Pick<DrainResult, 'acked' | 'remaining' | 'quarantined'>;

export interface SendNowOutcome {
  /** Null when the sending itself failed. */
  result: Counts | null;
  toast: SyncToast;
}

interface SendNowOptions {
  /** One drain of the queue. */
  sync: () => Promise<Counts>;
  /** Asks whether the server is back. */
  probe?: () => Promise<unknown>;
  /** Puts what was refused back into the queue. */
  requeueRejected?: () => Promise<unknown>;
  serverDown?: () => boolean;
  serverAnswering?: () => boolean;
}

/** Sends what waits because a person asks for it, and says how it went. Never fails. */
export async function sendNow(options: SendNowOptions): Promise<SendNowOutcome> {
  const { serverDown = () => false } = options;
  try {
    const result = await send(options);
    return { result, toast: syncResultToast(result, { serverDown: serverDown() }) };
  } catch (error) {
    console.warn('sync: sending failed', error);
    return { result: null, toast: { key: 'sync.drainFailed', tone: 'warn' } };
  }
}

async function send(options: SendNowOptions): Promise<Counts> {
  const { sync, requeueRejected, serverAnswering = () => true } = options;
  const probed = options.probe?.().catch(() => undefined);
  if (!requeueRejected) return sync();
  if (serverAnswering()) {
    await requeueRejected();
    return sync();
  }
  // What was refused goes back into the queue only for a server that can look at it again.
  const first = await sync();
  if (!serverAnswering()) await probed;
  if (!serverAnswering()) return first;
  await requeueRejected();
  const second = await sync();
  return { ...second, acked: first.acked + second.acked };
}

export function syncResultToast(
  { acked, quarantined, remaining }: Counts,
  { serverDown }: { serverDown: boolean },
): SyncToast {
  if (acked > 0) return { key: 'sync.drainAckedTpl', vars: { n: acked }, tone: 'success' };
  if (quarantined > 0) {
    return { key: 'sync.drainQuarantinedTpl', vars: { n: quarantined }, tone: 'danger', ms: 6000 };
  }
  if (remaining === 0) return { key: 'sync.drainNothing', tone: 'info' };
  return { key: serverDown ? 'sync.drainStillFailingServer' : 'sync.drainStillFailing', tone: 'warn' };
}

/** Behind the pill in the top bar: sends what waits, and brings the menu up to date. */
export async function pillSync(options: {
  pending: number;
  refreshCatalog: () => Promise<unknown>;
  sync: () => Promise<Counts>;
  serverDown?: () => boolean;
}): Promise<{ ok: boolean; toast: SyncToast | null }> {
  const { pending, refreshCatalog, sync, serverDown } = options;
  if (pending <= 0) {
    await refreshCatalog();
    return { ok: true, toast: null };
  }
  const { result, toast } = await sendNow({ sync, serverDown });
  await refreshCatalog().catch(() => undefined);
  return { ok: result !== null && result.remaining === 0 && result.quarantined === 0, toast };
}
