import { useSyncExternalStore } from 'react';
import { isPaidTwice } from '../api/outbox/queue/kinds';
import { getLists, subscribe } from '../api/outbox/queue/lists';
import { belongsToNextShift } from '../api/write/raceOrEnqueue';

/** What becomes of a payment that went into the queue: it may wait for the next shift, or come back refused. */
export type QueuedPayment = 'waiting' | 'waitingShift' | 'paidTwice' | 'refused';

export function useQueuedPayment(sentAs: string | undefined): QueuedPayment {
  const read = (): QueuedPayment => {
    if (!sentAs) return 'waiting';
    const isIt = ({ clientEventId }: { clientEventId: string }) => clientEventId === sentAs;
    const { queue, quarantine } = getLists();
    const refused = quarantine.find(isIt);
    if (refused) return isPaidTwice(refused) ? 'paidTwice' : 'refused';
    const entry = queue.find(isIt);
    return entry && (entry.lastError?.includes('no_open_shift') || belongsToNextShift(entry))
      ? 'waitingShift'
      : 'waiting';
  };
  return useSyncExternalStore(subscribe, read);
}
