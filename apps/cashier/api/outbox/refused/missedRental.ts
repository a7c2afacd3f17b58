import { billRefOf } from '../ids/customerRefs';
import { rewriteSubsequent } from '../ids/placeholders';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { editLists } from '../queue/lists';
import { betweenDrains } from '../running';
import { withRequeued } from './quarantine';
import { withoutStops } from './rentalStops';

/**
 * Guests have played on the unit by a start of this till that the server would not have. What players bought by ticket
 * can't be written down as time.
 */
export const canRecordMissed = (entry: OutboxEntry): entry is EntryOf<'rentalStart'> =>
  entry.kind === 'rentalStart' && entry.body.mode !== 'open_table';

interface RecordedSession {
  sessionId: string;
  /** The bill that the refused start was for. */
  fromOrderId: string;
  /** The bill that the server put the session on. */
  toOrderId?: string;
}

/**
 * A person has told the server of a rental session whose start it had refused: the session's own writes go, and
 * what was refused of its bill is sent once more, for the bill that the server knows.
 */
export function settleRecordedMissed({
  sessionId,
  fromOrderId,
  toOrderId = fromOrderId,
}: RecordedSession): Promise<{ cleared: number; requeued: number }> {
  const isOfSession = (entry: OutboxEntry) => 'sessionId' in entry && entry.sessionId === sessionId;
  const settled = (list: readonly OutboxEntry[]) => {
    const rest = withoutStops(
      list.filter((entry) => !isOfSession(entry)),
      (stop) => stop.session_id === sessionId,
    );
    rewriteSubsequent(rest, fromOrderId, toOrderId);
    return rest;
  };
  return betweenDrains(() => {
    const result = { cleared: 0, requeued: 0 };
    editLists(({ queue, quarantine }) => {
      const rest = { queue: settled(queue), quarantine: settled(quarantine) };
      const ofBill = rest.quarantine.filter((entry) => billRefOf(entry) === toOrderId);
      const { lists, count } = withRequeued(rest, ofBill);
      result.cleared = quarantine.filter(isOfSession).length;
      result.requeued = count;
      return lists;
    });
    return result;
  });
}
