import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pay.id';

export const texts: SameKeys<typeof id> = {
  'titipanPay.title': '收款',
  'titipanPay.of': '{nota}，待付 {amount}',
  'titipanPay.left': '还剩 {amount}',
  'titipanPay.next': '继续',
  'titipanPay.done': '{nota}：还剩 {amount}',
};
