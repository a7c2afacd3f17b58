import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './discount.id';

export const texts: SameKeys<typeof indonesian> = {
  'manualDiscount.overLimit.titleTpl': '折扣 {share}',
  'manualDiscount.overLimit.limitTpl': '超过 {pct}% 需要经理 PIN',
  'manualDiscount.overLimit.limitAll': '手动输入的折扣需要经理 PIN',
  'manualDiscount.overLimit.blockedAll': '您只能使用预设的折扣和优惠',
  'manualDiscount.overLimit.limitAllIncl': '所有折扣都需要经理 PIN',
  'manualDiscount.overLimit.blockedTpl': '您最多能打 {pct}% 的折扣，更多请找经理',
  'manualDiscount.overLimit.blockedAllIncl': '只有经理能打折',
  'discountLimit.panel': '折扣',
  'discountLimit.title': '收银员折扣上限',
  'discountLimit.desc': '更大的折扣需要经理 PIN',
  'discountLimit.none': '不限',
  'discountLimit.all': '都要 PIN',
};
