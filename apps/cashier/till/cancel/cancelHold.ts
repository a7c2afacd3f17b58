import type { LineCancelSettings } from '@meradin/domain/access/lineCancel';
import { currentStatus } from '../../api/online/onlineStatus';
import { drainWithin } from '../../api/outbox/drain';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists } from '../../api/outbox/queue/lists';
import { getLineCancelSettings } from '../../session/permissions/can';

/** After this long, guests don't wait for a server that fails. */
const HELD_MS = 30_000;
/** So long the pay button waits for the queue. */
const PATIENCE_MS = 2_000;

interface Waiting {
  orderId: string;
  queue: readonly OutboxEntry[];
  settings: LineCancelSettings;
  isOnline: boolean;
}

/**
 * Until when the bill had better not be paid, since the server may still refuse a cancel and the guest would owe
 * more. Null when nothing is in the way; without a connection nobody could tell.
 */
export function lineCancelWaitUntil({ orderId, queue, settings, isOnline }: Waiting): number | null {
  const mayBeRefused = settings.cancel.configured || settings.prepared.configured;
  if (!isOnline || !mayBeRefused) return null;
  const times = queue.flatMap((entry) => {
    const isCancel =
      entry.kind === 'cancelSentLine' || entry.kind === 'splitCancel' || entry.kind === 'kitchenState';
    return isCancel && entry.orderId && resolveOrderId(entry.orderId) === resolveOrderId(orderId)
      ? Date.parse(entry.enqueuedAt) + HELD_MS
      : [];
  });
  return times.length > 0 ? Math.max(...times) : null;
}

/** Gives a queued cancel the time to get through; answers whether the bill still has to wait for it. */
export async function lineCancelHoldsPayOf(orderId: string): Promise<boolean> {
  const isHeld = () => {
    const isOnline = currentStatus() === 'online';
    const settings = getLineCancelSettings();
    const until = lineCancelWaitUntil({ orderId, queue: getLists().queue, settings, isOnline });
    return until !== null && until > Date.now();
  };
  if (!isHeld()) return false;
  await drainWithin(PATIENCE_MS);
  return isHeld();
}
