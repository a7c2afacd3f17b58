import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.stockQuantityInvalid': 'That quantity can’t be right. Please check it.',
  'error.code.batchCodeRequired': 'This item needs a batch code and an expiry date.',
};
