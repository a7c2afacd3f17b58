/*
 * English texts for QRIS money that arrived after its order was over and has to go back to the
 * customer.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qrisToReturn.id';

/**
 * The instruction rules out the drawer because the money never went into it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'qrisToReturn.bannerTpl': '{amount} paid by QRIS has to go back to a customer',
  'qrisToReturn.title': 'QRIS money to send back',
  'qrisToReturn.how':
    'It arrived after the order was over. Send it back in the QRIS provider’s app, not from the drawer.',
  'qrisToReturn.done': 'Given back',
  'qrisToReturn.orderTpl': 'Order {number}',
  'qrisToReturn.nowTpl': 'Order {number} was also paid by QRIS. Send {amount} back to the customer.',
};
