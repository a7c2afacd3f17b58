/*
 * English texts for two parts of an item's page: where it is sold, and what was changed on it.
 * Several history keys end in a snake_case field name, and that ending must stay as it is.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './itemPlaces.id';

/**
 * archived_at is worded the other way round, as “Still sold”, so “Yes” under it means not
 * archived. webPage has its article and lower case, which lets it read well inside “Also on
 * {channel}”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'itemOutlets.title': 'Sold at',
  'itemOutlets.hidden': 'Not shown at the tills of this outlet',
  'itemOutlets.ownerDecides': 'The owner decides about this one',
  'itemOutlets.onTpl': 'Also on {channel}',
  'itemOutlets.toEatHere': 'Also to eat here',
  'itemOutlets.notToEatHere': 'Neither in the menu book nor on the QR menu of tables',
  'itemOutlets.webPage': 'the web page',
  'itemOutlets.failed': 'Not saved yet. Please try again.',
  'itemHistory.title': 'What was changed',
  'itemHistory.latestTpl': 'Changed by {name}, {when}',
  'itemHistory.created': 'Item created',
  'itemHistory.details': 'Details',
  'itemHistory.unit_price_minor': 'Price',
  'itemHistory.wholesale_price_minor': 'Wholesale price',
  'itemHistory.name_localized': 'Name',
  'itemHistory.archived_at': 'Still sold',
  'itemHistory.is_sellable': 'Sold at the till',
  'itemHistory.channelPriceTpl': 'Price for {channel}',
  'itemHistory.qtyPriceTpl': 'Price from {n}',
  'itemHistory.optionPriceTpl': 'Extra price of {name}',
  'itemHistory.yes': 'Yes',
  'itemHistory.no': 'No',
};
