import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftNow.id';

export const texts: SameKeys<typeof id> = {
  'shiftNow.title': '当前班次',
  'shiftNow.countTpl': '{n} 笔交易',
  'shiftNow.details': '销售明细',
};
