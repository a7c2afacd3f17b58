/*
 * English texts for a QRIS payment from showing the code to its end: waiting, paid, expired,
 * refused, refunded or ended at another till. Some cover money that arrives while the bill is
 * still open or when only part of it is paid.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qris.id';

/**
 * {what} is followed by a full stop here, so its value must come without one. A code that could
 * not be cancelled can still be paid, which is why that text asks for another try before anything
 * else.
 */
export const texts: SameKeys<typeof indonesian> = {
  'qris.scan': 'The customer scans this code',
  'qris.trial': 'Just a trial, no money comes in',
  'qris.codeA11y': 'QRIS code for this payment',
  'qris.waiting': 'Waiting for the payment',
  'qris.noAnswer': 'The status could not be read. Trying again shortly.',
  'qris.ending': 'Cancelling the code',
  'qris.check': 'Check now',
  'qris.again': 'Make a new code',
  'qris.paidByOther': 'That code has been paid already. This is a new one.',
  'qris.partPaidTpl': '{amount} has arrived by QRIS. Take the rest.',
  'qris.goesBackTpl': '{what}. Give the {amount} paid by QRIS back to the customer.',
  'qris.expired': 'The QRIS code has expired. Make a new one.',
  'qris.rejected': 'The QRIS payment was refused.',
  'qris.refunded': 'The QRIS money went back to the customer.',
  'qris.failed': 'The QRIS code could not be made.',
  'qris.notEnded': 'The QRIS code could not be cancelled, so the customer can still pay it. Try again.',
  'error.qrisSettledCloseFailed':
    'The QRIS money is there, but the bill is still open. Press again to close it.',
  'qris.endedElsewhere': 'Another till has ended this code.',
  'qris.endAndTake': 'End the QRIS code and take the money',
  'qris.arrivedTpl': '{amount} has arrived by QRIS',
  'error.code.qrisMoneyWaits': 'QRIS money has arrived for this bill. Open the payment again.',
};
