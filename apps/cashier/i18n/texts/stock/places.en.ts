/*
 * English names for the stock area and some of its places, typed from the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './places.id';

export const texts: SameKeys<typeof id> = {
  'stock.title': 'Stock',
  'stock.place.receive': 'Receive goods',
  'stock.place.expiry': 'Expiry',
  'stock.place.transfer': 'Send to outlet',
};
