import type { OutboxEntry } from './entry';
import { editLists, getLists } from './lists';

/** A clock that was set back must not hold a write for hours. */
const LONGEST_MS = 15_000;

/** A person may still take it back. It is stored from the tap on, and sent when that time is over. */
export function isUndoable({ notBefore }: Pick<OutboxEntry, 'notBefore'>, now = Date.now()): boolean {
  return notBefore !== undefined && notBefore > now && notBefore - now <= LONGEST_MS;
}

/** Nobody waits for second thoughts any more: something else hangs on these writes. */
export function sendUndoable(isMeant: (entry: OutboxEntry) => boolean = () => true): void {
  const isHeld = (entry: OutboxEntry) => isUndoable(entry) && isMeant(entry);
  if (!getLists().queue.some(isHeld)) return;
  editLists(({ queue, quarantine }) => ({
    queue: queue.map((entry) => (isHeld(entry) ? { ...entry, notBefore: undefined } : entry)),
    quarantine,
  }));
}
