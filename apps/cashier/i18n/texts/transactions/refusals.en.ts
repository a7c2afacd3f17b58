import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.paymentNotCorrectable': 'This payment’s method can’t be changed.',
  'error.code.orderNotPaid': 'This bill hasn’t been paid yet.',
  'error.code.orderAlreadyVoided': 'This sale has already been voided.',
  'error.code.overpaidAlreadyReturned': 'This overpayment has already been returned.',
  'error.code.refundAmountChanged': 'The refund amount has changed. Check it and confirm again.',
  'error.code.refundNothingToReturn': 'There’s nothing left to refund.',
  'error.code.refundLineNotFound': 'This item is no longer on the sale.',
  'error.code.refundKeyReused': 'This refund was already processed. Reload the sale.',
};
