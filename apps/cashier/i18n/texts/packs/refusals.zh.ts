import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.paketRefundUseLotAction': '请在顾客的套餐页面退这个套餐。',
};
