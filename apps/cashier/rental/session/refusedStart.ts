import { useSyncExternalStore } from 'react';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists, subscribe } from '../../api/outbox/queue/lists';

/**
 * Guests have played on the unit by a start of this till that the server would not have. What players bought by ticket
 * can't be written down as time.
 */
const canRecordMissed = (entry: OutboxEntry): entry is EntryOf<'rentalStart'> =>
  entry.kind === 'rentalStart' && entry.body.mode !== 'open_table';

const refused = () => getLists().quarantine;

export const useRefusedStarts = (): readonly EntryOf<'rentalStart'>[] =>
  useSyncExternalStore(subscribe, refused, refused).filter(canRecordMissed);

export const useRefusedStart = (tableId: string): EntryOf<'rentalStart'> | undefined =>
  useRefusedStarts().find((entry) => entry.tableId === tableId);
