/*
 * Explains in English why a drop-off action was refused, such as a cancelled order, a payment
 * above the balance or a deposit that can't be kept. Each text is keyed by an error code, and one
 * code carries further reasons as suffixes. Where something can be done, the text names the next
 * step, for instance giving money back first or waiting for another till.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * forfeitNotDue is the general text, and the keys with a suffix explain one reason each: not_due
 * is a matter of waiting, whereas `unavailable` means the deposit has to go back. The dots are
 * part of the key, so the general text and its details stand side by side. non_money_tender is in
 * double quotes because it contains straight apostrophes, which would end a single-quoted string.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.titipanUnavailable': 'This outlet can’t take drop-offs right now.',
  'error.code.titipanNotOpen': 'This order is already finished or cancelled.',
  'error.code.titipanHasGoneOn':
    'Money came for this order after it was cancelled. Give it back first, then try again.',
  'error.code.titipanNoBill': 'This is a drop-off, not a bill. Open it under “Drop-offs”.',
  'error.code.titipanAlreadyCollectedPaid': 'These goods were already picked up and paid for elsewhere.',
  'error.code.titipanChanged': 'Somebody else has just changed this order. Please check again.',
  'error.code.titipanMoneyAwaited': 'The deposit is still on its way from another till. Wait a moment.',
  'error.code.titipanPartlyFetched': 'Part of it has been picked up, so this order can’t be cancelled.',
  'error.code.estimateNotWaiting': 'This estimate was answered or has run out.',
  'error.code.amountOverBalance': 'That is more than is left to pay.',
  'error.code.titipanClosed': 'This order has already been picked up.',
  'error.code.titipanPaidInFull': 'This order is already paid in full.',
  'error.code.titipanNoLetter':
    'This device has no ticket letter yet. Connect it to the internet for a moment.',
  'error.code.titipanEditInvalid': 'This change to the order isn’t right. Please check again.',
  'error.code.titipanSettingsInvalid': 'The drop-off settings aren’t right. Please check again.',
  'error.code.cancelFeeTooHigh': 'The cancellation fee is higher than allowed.',
  'error.code.forfeitNotDue': 'This deposit can’t be kept yet.',
  'error.code.forfeitNotDue.not_due': 'The deadline hasn’t passed, so the deposit can’t be kept yet.',
  'error.code.forfeitNotDue.unavailable': 'The goods aren’t available, so the deposit has to be returned.',
  'error.code.forfeitNotDue.not_covered': 'This order’s terms don’t allow keeping the deposit.',
  'error.code.forfeitNotDue.no_agreed_deposit': 'No deposit was agreed for this order.',
  'error.code.forfeitNotDue.non_money_tender':
    "This deposit was paid with points or a voucher, so it can't be kept.",
  'error.code.forfeitNotDue.payment_pending': 'A payment is still pending. Please wait.',
  'error.code.forfeitNotDue.no_money': 'No money has been received for this order.',
  'error.code.forfeitNotDue.handed_back_before': 'This deposit has been returned before.',
  'error.code.forfeitNotDue.full_price': 'This order was paid in full, so there’s no deposit to keep.',
};
