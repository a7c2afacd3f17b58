/*
 * Keeps a single offline session as JSON in the secure store. Reading also cleans up: a record
 * that can't be parsed, lacks the offline mark or has ended is deleted, and the caller gets null.
 */
import { hasEnded } from '../api/http/serverClock';
import { secureStore } from '../platform/storage/secureStore';
import type { OfflineSession } from './types';

const KEY = 'meradin.cashier.offline_session.v1';

export const isOfflineSession = (value: unknown): value is OfflineSession =>
  (value as OfflineSession | null)?.offlineIssued === true;

/** Whoever came in without the server, for a day. Writes made meanwhile are marked by it. */
export async function getOfflineSession(): Promise<OfflineSession | null> {
  const stored = await secureStore.get(KEY);
  if (!stored) return null;
  const session = parse(stored);
  if (isOfflineSession(session) && !hasEnded(Date.parse(session.expiresAt))) return session;
  await clearOfflineSession();
  return null;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // Null fails the check for the offline mark, so broken text is cleared like an ended session.
    return null;
  }
}

export const setOfflineSession = (session: OfflineSession): Promise<void> =>
  secureStore.set(KEY, JSON.stringify(session));
export const clearOfflineSession = (): Promise<void> => secureStore.delete(KEY);
