import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.paketRefundUseLotAction': 'Refund this package from the customer’s package page.',
};
