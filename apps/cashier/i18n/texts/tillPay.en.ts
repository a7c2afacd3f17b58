/*
 * Supplies the English messages for sending rounds to the kitchen, for bills touched by several
 * tills and for the state of kitchen items. Both imports are type-only, so loading this table does
 * not load the Indonesian one.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './tillPay.id';

/**
 * Braced names are plain characters here and must keep their spelling through edits. With count 3
 * and order A12, itemsSentToKitchenTpl reads "3 items sent to the kitchen · A12"; roundWaitsTpl
 * must stay distinct, as its items are only saved.
 */
export const texts: SameKeys<typeof indonesian> = {
  'toast.itemsSentToKitchenTpl': '{count} items sent to the kitchen · {order}',
  'toast.roundWaitsTpl': '{count} items saved, but the kitchen doesn’t have them yet · {order}',
  'toast.billClosedElsewhere': 'This bill was paid at another till. What’s new is a new order',
  'toast.refusedRoundParked': 'The last round was refused. Its order is put aside',
  'error.sendToKitchenFailed': 'Not sent to the kitchen yet. Try again',
  'toast.joinedBillTpl': 'Table {code} has an open bill. This order goes on it',
  'error.billNotChanged': 'The bill couldn’t be changed yet. Try again',
  'paysheet.billChangedTpl': 'The bill has grown at another till. It’s {amount} now',
  'tableBills.otherOpenTpl': 'Table {code} still has {n} other open bills',
  'activeTabs.title': 'Open bills',
  'activeTabs.none': 'Everybody has paid',
  'tableSheet.taken': 'Taken',
  'order.partPaidTpl': '{amount} already paid',
  'order.sentAtTpl': 'Sent {time}',
  'kitchenState.queued': 'Waiting for connection',
  'kitchenState.held': 'On hold',
  'kitchenState.pending': 'Waiting',
  'kitchenState.preparing': 'Cooking',
  'kitchenState.ready': 'Ready',
  'kitchenState.served': 'Served',
  'kitchenState.cancelled': 'Cancelled',
  'order.startNew': 'New order',
};
