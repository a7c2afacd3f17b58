import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftNow.id';

export const texts: SameKeys<typeof id> = {
  'shiftNow.title': '当前班次',
  'shiftNow.countTpl': '{n} 笔交易',
  'shiftNow.details': '销售明细',
  'shiftNow.received': '已收款',
  'shiftNow.noNewMoney': '没有新收款的支付',
};
