/*
 * Gives the Chinese wording for payments on a drop-off, including a remainder too small to take in
 * cash.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pay.id';

export const texts: SameKeys<typeof id> = {
  'titipanPay.title': '收款',
  'titipanPay.of': '{nota}，待付 {amount}',
  'titipanPay.left': '还剩 {amount}',
  'titipanPay.next': '继续',
  'titipanPay.done': '{nota}：还剩 {amount}',
  'titipanPay.noCoin': '{amount} 太小，无法收现金。请用其他方式，或取货时付。',
};
