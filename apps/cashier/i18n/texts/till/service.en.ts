import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './service.id';

export const texts: SameKeys<typeof indonesian> = {
  'order.itemCountTplJasa': '{n} {n:item|items}',
  'till.searchJasa': 'Search services',
  'till.notFoundTplJasa': 'Nothing found for “{query}”',
  'till.emptyMenuJasa': 'No services here yet',
  'order.emptyJasa': 'Tap a service in the list',
  'order.clearJasa': 'Clear the order',
  'order.clearedJasa': 'Order cleared',
  'order.showJasa': 'Show the order',
  'openItem.namePlaceholderJasa': 'What the service is',
  'lineNote.placeholderJasa': 'Note about this service',
  'promo.whyJasa': 'Reason, such as finished late',
};
