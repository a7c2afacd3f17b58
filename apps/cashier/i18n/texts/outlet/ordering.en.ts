/*
 * Supplies the English wording for the ordering settings: kinds of orders, when guests pay,
 * tables, items at zero stock, the sorting of kitchen tickets and online orders.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './ordering.id';

/**
 * usualTpl quotes the label of a pay mode, so {mode} as “Pay first” gives “Places like yours
 * usually choose “Pay first”.” The two oversell texts describe opposite settings: selling on at 0,
 * or asking first.
 */
export const texts: SameKeys<typeof id> = {
  'ordering.panel': 'Ordering',
  'ordering.types': 'Kinds of orders',
  'ordering.typesDesc': 'What this till offers',
  'ordering.payMode': 'When guests pay',
  'ordering.payFirst': 'Pay first',
  'ordering.payFirstDesc': 'The kitchen starts once the order is paid.',
  'ordering.orderFirst': 'Order first',
  'ordering.orderFirstDesc': 'The kitchen starts at once, guests pay later.',
  'ordering.usualTpl': 'Places like yours usually choose “{mode}”.',
  'ordering.flow': 'How an order goes',
  'ordering.tableFirst': 'Choose the table first',
  'ordering.tableFirstDesc': 'Dine-in orders start with a table.',
  'ordering.oversellDesc': 'What is at 0 can still be ordered, at the till and by guests.',
  'ordering.noOversellDesc': 'The till asks before it sells what is at 0. Guests see it as sold out.',
  'ordering.ticket': 'Sort kitchen tickets',
  'ordering.ticketCategory': 'By category',
  'ordering.ticketEntry': 'As ordered',
  'ordering.platforms': 'Online orders',
  'ordering.platformsDesc': 'At the till: “Takeaway”, then “Name to call”. Each app has its own prices.',
};
