import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './parkedOrders.first.id';

export const texts: SameKeys<typeof indonesian> = {
  'parkedOrders.cartEmpty': 'No items yet',
  'parkedOrders.summary.single': '{count} {name}',
  'parkedOrders.summary.multi': '{count} {count:item|items}: {first} and {rest} more',
};
