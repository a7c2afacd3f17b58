/*
 * Supplies the English wording for orders: tables, item counts, ways to hand over the goods, and
 * the order panel with its actions.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './order.id';

/**
 * The count has two keys because English needs them: “1 item” from itemCountOneTpl, “2 items” from
 * itemCountTpl.
 */
export const texts: SameKeys<typeof indonesian> = {
  'order.tableTpl': 'Table {code}',
  'order.itemCountOneTpl': '{n} item',
  'order.itemCountTpl': '{n} items',
  'orders.loadError': 'The orders couldn’t be loaded. Try again',
  'tableOrders.source.waiter': 'Waiter',
  'fulfillment.dine_in': 'Dine in',
  'fulfillment.takeaway': 'Takeaway',
  'fulfillment.delivery': 'Delivery',
  'fulfillment.retail': 'Sale',
  'fulfillment.wholesale': 'Wholesale',
  'order.title': 'Order',
  'order.tabDraft': 'New',
  'order.tabSent': 'Sent',
  'order.empty': 'Tap the menu to start an order',
  'order.clear': 'Clear the order',
  'order.cleared': 'Order cleared',
  'order.undo': 'Undo',
  'order.editWho': 'Edit {title}',
  'order.move': 'Move',
  'order.park': 'Hold',
  'order.show': 'View order',
};
