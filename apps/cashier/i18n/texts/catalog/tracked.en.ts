/*
 * English wording for goods tracked by serial number or by expiring batch.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './tracked.id';

/**
 * serialsHint names both moments: entry on arrival, choice at sale.
 */
export const texts: SameKeys<typeof id> = {
  'tracked.serials': 'Each piece has a serial number',
  'tracked.serialsHint': 'Entered when goods come in, picked when they are sold.',
  'tracked.batches': 'Comes in batches that expire',
  'tracked.batchesHint': 'What expires first is sold first.',
};
