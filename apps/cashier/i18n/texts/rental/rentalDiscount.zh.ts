/*
 * Chinese wording for discounts on time: how much is missing, when they count, and prepaid time.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalDiscount.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.do.discount.missingTpl': '还差 {time}',
  'rental.do.discount.fromTpl': '从 {time} 起生效',
  'rental.do.discount.paidAhead': '时间已预付，没有可打折的金额。',
};
