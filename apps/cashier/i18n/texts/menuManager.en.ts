/*
 * Supplies the English labels for the list of menu items: search, column heads, the selling status
 * of a row and the messages for an empty list.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './menuManager.id';

/**
 * An empty list has three causes with their own words: no items at all, a search without a match,
 * and a filter without items.
 */
export const texts: SameKeys<typeof id> = {
  'menuManager.search': 'Search name or SKU',
  'menuManager.create': 'Add item',
  'menuManager.noCategory': 'Other',
  'menuManager.unnamed': 'No name',
  'menuManager.col.item': 'Item',
  'menuManager.col.category': 'Category',
  'menuManager.col.variants': 'Sizes',
  'menuManager.col.sellable': 'Status',
  'menuManager.col.price': 'Price',
  'menuManager.row.active': 'On sale',
  'menuManager.row.scheduled': 'Certain hours',
  'menuManager.row.notSellable': 'Not sold',
  'menuManager.row.sizesTpl': '{n} sizes',
  'menuManager.empty.title': 'The menu is empty',
  'menuManager.empty.hint': 'Add the first item, and the till can sell it at once.',
  'menuManager.empty.searchTitle': 'Nothing matches',
  'menuManager.empty.searchHint': 'Try another word, or the SKU.',
  'menuManager.empty.filterHint': 'There are no items here yet.',
};
