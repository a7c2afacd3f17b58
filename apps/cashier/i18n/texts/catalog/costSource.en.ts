/*
 * English phrases that tell where an item's cost figure comes from.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './costSource.id';

/**
 * Lower case throughout.
 */
export const texts: SameKeys<typeof id> = {
  'costSource.wac': 'average of the stock',
  'costSource.last_purchase': 'last purchase',
  'costSource.all_outlets': 'average of all outlets',
};
