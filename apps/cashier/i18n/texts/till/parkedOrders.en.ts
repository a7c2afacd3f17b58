import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './parkedOrders.id';

export const texts: SameKeys<typeof indonesian> = {
  'parkedOrders.title': 'Orders on hold',
  'parkedOrders.countTpl': '{n} waiting to be continued',
  'parkedOrders.tableTpl': 'Table {code}',
  'parkedOrders.guestsTpl': '{n} pax',
  'parkedOrders.resume': 'Continue',
  'parkedOrders.discardTpl': 'Delete the order from {time}',
  'parkedOrders.empty': 'No orders on hold',
  'parkedOrders.emptyHint': 'What you haven’t sent yet is kept here when you switch to another guest.',
  'parkedOrders.toTill': 'To the till',
};
