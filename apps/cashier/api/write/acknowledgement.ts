import { currentStatus } from '../online/onlineStatus';

/** How long the person at the till waits for the server before the till goes on without its answer. */
export const SALE_ACK_RACE_MS = 400;
export const TAB_ACK_RACE_MS = 600;
const CODE_ACK_MS = 8_000;

/** Two tills may show the same code: only the server knows for whom its money counts, if it can be reached. */
export const patienceFor = (tenders: readonly { method: string }[]): number =>
  currentStatus() === 'online' && tenders.every(({ method }) => method === 'qris_dynamic')
    ? CODE_ACK_MS
    : TAB_ACK_RACE_MS;

export type RaceOutcome<T> = { kind: 'settled'; result: T } | { kind: 'timeout'; pending: Promise<T> };

/**
 * Rejects when the request fails in time. A late one goes on: whoever has lost the race follows `pending`. Given how to
 * send it, putting it together is part of the wait, too, which takes a while on a slow device.
 */
export function raceWithTimeout<T>(
  request: Promise<T> | (() => Promise<T>),
  ms: number,
): Promise<RaceOutcome<T>> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => resolve({ kind: 'timeout', pending }), ms);
    const pending = typeof request === 'function' ? (async () => request())() : request;
    pending.then((result) => resolve({ kind: 'settled', result }), reject).finally(() => clearTimeout(timer));
  });
}
