import { wasAcked } from '../ids/memos';
import { getLists, subscribe } from './lists';

const stands = (clientEventId: string): 'waits' | 'refused' | 'taken' => {
  if (wasAcked(clientEventId)) return 'taken';
  const { queue, quarantine } = getLists();
  const isIt = (entry: { clientEventId: string }) => entry.clientEventId === clientEventId;
  return queue.some(isIt) ? 'waits' : quarantine.some(isIt) ? 'refused' : 'taken';
};

/** Ends when a queued write has left the queue, and answers whether the server has taken it. */
export function whenSent(clientEventId: string): Promise<boolean> {
  return new Promise((resolve) => {
    const look = () => {
      const now = stands(clientEventId);
      if (now === 'waits') return;
      stop();
      resolve(now === 'taken');
    };
    const stop = subscribe(look);
    look();
  });
}
