import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalDiscount.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.do.discount.paidAhead': '时间已预付，没有可打折的金额。',
};
