import { useSyncExternalStore } from 'react';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists, subscribe } from '../../api/outbox/queue/lists';

/**
 * Guests have played on the unit by a start of this till that the server would not have. What players bought by ticket
 * can't be written down as time.
 */
const refusedStartOn = (tableId: string): EntryOf<'rentalStart'> | undefined =>
  getLists().quarantine.find((entry: OutboxEntry) => isRefusedTime(entry) && entry.tableId === tableId) as
    | EntryOf<'rentalStart'>
    | undefined;

const isRefusedTime = (entry: OutboxEntry): entry is EntryOf<'rentalStart'> =>
  entry.kind === 'rentalStart' && entry.body.mode !== 'open_table';

export function useRefusedStart(tableId: string): EntryOf<'rentalStart'> | undefined {
  const read = () => refusedStartOn(tableId);
  return useSyncExternalStore(subscribe, read, read);
}
