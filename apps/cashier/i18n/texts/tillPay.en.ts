import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './tillPay.id';

export const texts: SameKeys<typeof indonesian> = {
  'toast.itemsSentToKitchenTpl': '{count} items sent to the kitchen · {order}',
  'toast.roundWaitsTpl': '{count} items saved, but the kitchen doesn’t have them yet · {order}',
  'toast.billClosedElsewhere': 'This bill was paid at another till. What’s new is a new order',
  'toast.refusedRoundParked': 'The last round was refused. Its order is put aside',
  'error.sendToKitchenFailed': 'Not sent to the kitchen yet. Try again',
};
