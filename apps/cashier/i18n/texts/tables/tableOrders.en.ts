import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tableOrders.id';

export const texts: SameKeys<typeof indonesian> = {
  'tableOrders.print': 'Print overview',
  'tableOrders.print.title': 'Open bills',
  'tableOrders.print.tableHeader': 'TABLE {label}',
  'tableOrders.print.noTableHeader': 'NO TABLE',
  'tableOrders.print.unsentTag': 'SOME HELD',
  'tableOrders.print.itemsCount': '{n} {n:item|items}',
  'tableOrders.print.totalOrders': 'Bills: {n}',
  'tableOrders.print.empty': 'No open bills',
  'tableOrders.print.summaryOnly': 'Not a receipt',
};
