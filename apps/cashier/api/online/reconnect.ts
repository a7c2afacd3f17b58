import { currentStatus, subscribeOnlineStatus } from './onlineStatus';

/** Calls back when the server can be reached again, but not at every flicker. */
export function subscribeReconnect(
  callback: () => void,
  { debounceMs = 5_000, now = Date.now }: { debounceMs?: number; now?: () => number } = {},
): () => void {
  let last = currentStatus();
  let calledAt = 0;
  return subscribeOnlineStatus((status) => {
    const isBack = last === 'offline' && status === 'online';
    last = status;
    if (!isBack || now() - calledAt < debounceMs) return;
    calledAt = now();
    callback();
  });
}
