/*
 * Says in English why an action on a bill was refused and, in many cases, what to do next. Each
 * key is `error.code.` with the code of the refusal behind it, so renaming a key cuts the text off
 * from its code.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Two codes may share a sentence, as `lineTotalsMismatch` and `grandTotalUnderstated` do, yet each
 * needs its own entry. The curly apostrophes don't end the single-quoted strings; a straight one
 * would have to be escaped.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.orderAlreadyClosed': 'This bill has already been paid.',
  'error.code.newerWord': 'Somebody changed it again on another device after that.',
  'error.code.billWentOn': 'The guests ordered more or paid after that.',
  'error.code.orderNotOpen': 'This bill is already closed.',
  'error.code.ordersNotParted':
    'The bill has changed since. Split it when they pay: “Split the bill”, then “By item”.',
  'error.code.ordersNotMergeable':
    'The guests of this bill have begun to pay separately. Finish those payments first.',
  'error.code.courseAlreadyFired': 'This course has already gone to the kitchen.',
  'error.code.cancelQuantityTooLarge': 'That cancels too many. Reload the bill.',
  'error.code.quantityFraction':
    'One item is sold by the piece, but its quantity isn’t whole. Take it off the order and add it again.',
  'error.code.lineTotalsMismatch': 'The bill’s total has changed. Reload it and try again.',
  'error.code.grandTotalUnderstated': 'The bill’s total has changed. Reload it and try again.',
  'error.code.paymentSumMismatch': 'The payments don’t add up to the bill. Please check again.',
  'error.code.tabOverpaidNonCash': 'This bill was overpaid without cash. Return the difference first.',
  'error.code.billChargesDiffer':
    'Its price or taxes have just changed. Look at the new total and take the payment again.',
  'error.code.splitChildHasPayment': 'This part has been paid, so it can’t be merged back.',
  'error.code.splitLineNotFound': 'This item is no longer on the bill.',
  'error.code.amountTooLarge': 'That amount is too large. Check the figures.',
};
