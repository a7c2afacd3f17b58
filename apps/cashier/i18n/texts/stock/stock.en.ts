/*
 * English labels for the stock list: search, filters, level classes, and the count, arrival and
 * waste entries with their results.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stock.id';

/**
 * The state is filled with a finished label, so “Running low” and 5 give “Running low · minimum
 * 5”.
 */
export const texts: SameKeys<typeof id> = {
  'stock.search': 'Find an item',
  'stock.filter.all': 'All',
  'stock.filter.short': 'To restock',
  'stock.filter.uncounted': 'Not counted',
  'stock.class.out': 'Out of stock',
  'stock.class.low': 'Running low',
  'stock.class.ok': 'Enough',
  'stock.class.uncounted': 'Not counted yet',
  'stock.withMinimumTpl': '{state} · minimum {minimum}',
  'stock.noneFound': 'Nothing found',
  'stock.empty': 'No item is counted yet. Switch on "Count stock" for it in Menu.',
  'stock.intent.count': 'Count',
  'stock.intent.in': 'Came in',
  'stock.intent.waste': 'Thrown away',
  'stock.nowTpl': 'Now {quantity}',
  'stock.afterTpl': 'Makes {quantity}',
  'stock.savedTpl': '{name}: {quantity}',
};
