/*
 * Gives the English wording for taking a payment on a drop-off; noCoin covers a remainder too
 * small for cash.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pay.id';

export const texts: SameKeys<typeof id> = {
  'titipanPay.title': 'Take a payment',
  'titipanPay.of': '{nota}, {amount} left',
  'titipanPay.left': '{amount} left',
  'titipanPay.next': 'Next',
  'titipanPay.done': '{nota}: {amount} left',
  'titipanPay.noCoin': '{amount} is too little for cash. Take it another way, or at the pickup.',
};
