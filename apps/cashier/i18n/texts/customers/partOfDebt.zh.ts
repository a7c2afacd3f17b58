import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './partOfDebt.id';

/**
 * Chinese wording for part payments. {owed} is the debt before the payment and {rest} what remains
 * after it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'members.part.ofTpl': '共 {owed}',
  'members.pay.changedTpl': '欠款刚刚变化，现在是 {now}。请关闭后重新打开。',
  'members.pay.ended': '这笔欠款已无需支付，请不要收款。',
  'members.part.doneTpl': '共 {owed}，还欠 {rest}',
};
