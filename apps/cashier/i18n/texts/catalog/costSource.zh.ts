/*
 * Chinese phrases naming the source of a cost, keyed like the Indonesian ones.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './costSource.id';

export const texts: SameKeys<typeof id> = {
  'costSource.wac': '库存均价',
  'costSource.last_purchase': '最近进价',
  'costSource.all_outlets': '各门店均价',
};
