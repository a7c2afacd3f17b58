/*
 * English warnings that a stock difference may not be final, because devices still hold sales or
 * scanned items may have been missed.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './countDoubts.id';

/**
 * The braces after {n} hold singular, then plural: 1 reads "1 sale that isn’t sent yet", 2 reads
 * "2 sales that aren’t sent yet".
 */
export const texts: SameKeys<typeof id> = {
  'unsynced.this': 'This device',
  'unsynced.ofTpl': '{name}’s device',
  'unsynced.other': 'One device',
  'unsynced.pendingTpl':
    '{who} still holds {n} {n:sale that isn’t|sales that aren’t} sent yet. The difference may shrink.',
  'unsynced.silentTpl': '{who} has been offline since {time}. Its sales may be missing.',
  'unsynced.savedTpl': '{n} {n:device|devices} may still hold sales.',
  'count.scannedShortTpl':
    '{names}: only scanned, and fewer than on record. Some may have been missed: tap to count again.',
};
