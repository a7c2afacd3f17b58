/*
 * Gives components the rental starts in quarantine that `canRecordMissed` accepts, for the whole
 * till or one table.
 */
import { useSyncExternalStore } from 'react';
import type { EntryOf } from '../../api/outbox/queue/entry';
import { getLists, subscribe } from '../../api/outbox/queue/lists';
import { canRecordMissed } from '../../api/outbox/refused/missedRental';

const refused = () => getLists().quarantine;

/**
 * Filtering comes after the snapshot: a new array from `refused` each time would re-render
 * endlessly.
 */
export const useRefusedStarts = (): readonly EntryOf<'rentalStart'>[] =>
  useSyncExternalStore(subscribe, refused).filter(canRecordMissed);

export const useRefusedStart = (tableId: string): EntryOf<'rentalStart'> | undefined =>
  useRefusedStarts().find((entry) => entry.tableId === tableId);
