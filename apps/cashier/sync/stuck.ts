import type { OutboxEntry } from '../api/outbox/queue/entry';
import { movesMoney } from '../api/outbox/queue/kinds';

export const STUCK_HOURS = 2;
export const STUCK_AFTER_MS = STUCK_HOURS * 3_600_000;
/** A till that has just come back gets this long to send by itself. */
export const ONLINE_SETTLE_MS = 600_000;

/** By the time of the write itself: the device's own clock may be hours off. */
export const isStuckEntry = (
  { clientCreatedAt, enqueuedAt }: Pick<OutboxEntry, 'clientCreatedAt' | 'enqueuedAt'>,
  nowMs: number,
): boolean => nowMs - Date.parse(clientCreatedAt ?? enqueuedAt) > STUCK_AFTER_MS;

export const stuckEntryCount = (entries: readonly OutboxEntry[], nowMs: number): number =>
  entries.filter((entry) => movesMoney(entry) && isStuckEntry(entry, nowMs)).length;

/** How much money waits although the server can be reached, which a cashier has to hear of. */
export function stuckBannerCount(till: {
  entries: readonly OutboxEntry[];
  nowMs: number;
  /** Null while the server is out of reach. */
  onlineSinceMs: number | null;
}): number {
  const { entries, nowMs, onlineSinceMs } = till;
  if (onlineSinceMs === null || nowMs - onlineSinceMs < ONLINE_SETTLE_MS) return 0;
  return stuckEntryCount(entries, nowMs);
}
