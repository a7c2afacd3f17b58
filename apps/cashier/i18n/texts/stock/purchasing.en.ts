/*
 * English messages for refused steps in receiving orders, discarding from a batch, sending stock
 * and paying supplier bills.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './purchasing.id';

/**
 * poReceiveStale asks for another look because the order changed meanwhile; repeating the same
 * entry unread could receive the wrong amount.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.poReceivedBeyondOwed': 'That is more than the order still owes. Please check the amount.',
  'error.code.poReceiveStale': 'This order has just changed. Check it again, then receive.',
  'error.code.batchHasLess': 'There isn’t that much left of this batch.',
  'error.code.transferAboveStock': 'There isn’t that much stock here to send.',
  'error.code.transferDestinationInvalid': 'Choose another outlet to send to.',
  'error.code.supplierBillOverpaid': 'That is more than this bill still owes.',
  'error.code.supplierBillSettled': 'This bill is already paid or cancelled.',
};
