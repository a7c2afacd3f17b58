import { useSyncExternalStore } from 'react';
import { getLists, subscribe } from '../api/outbox/queue/lists';
import { belongsToNextShift } from '../api/write/raceOrEnqueue';

/** Whether a payment that waits in the queue does so for the next shift, not for a connection. */
export function useWaitsForShift(sentAs: string | undefined): boolean {
  const read = () => {
    const entry = sentAs && getLists().queue.find(({ clientEventId }) => clientEventId === sentAs);
    return !!entry && (entry.lastError?.includes('no_open_shift') || belongsToNextShift(entry));
  };
  return useSyncExternalStore(subscribe, read, read);
}
