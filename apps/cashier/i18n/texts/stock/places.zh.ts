/*
 * Chinese names for the stock area and places within it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './places.id';

/**
 * Short words, as these serve as names.
 */
export const texts: SameKeys<typeof id> = {
  'stock.title': '库存',
  'stock.place.receive': '收货',
  'stock.place.expiry': '到期',
  'stock.place.transfer': '调拨',
};
