/*
 * Chinese wording for the expiry list, its columns and the noting of discarded stock.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './expiry.id';

/**
 * The past and left texts already say the direction, so {n} must be a plain count: 3 gives "已过 3
 * 天" or "还剩 3 天", while the day itself uses 今天.
 */
export const texts: SameKeys<typeof id> = {
  'expiry.windowTpl': '{n} 天',
  'expiry.worthTpl': '价值 {amount}',
  'expiry.total': '合计',
  'expiry.column.item': '商品',
  'expiry.column.sku': 'SKU',
  'expiry.column.batch': '批次',
  'expiry.column.date': '到期',
  'expiry.column.left': '剩余',
  'expiry.column.value': '价值',
  'expiry.column.days': '剩余天数',
  'expiry.pastTpl': '已过 {n} 天',
  'expiry.today': '今天',
  'expiry.leftTpl': '还剩 {n} 天',
  'expiry.noneTpl': '{n} 天内没有到期的商品',
  'expiry.hint': '过期的不要卖。其余的，最上面的先卖。选择批次以记录报废。',
  'expiry.leftOfBatch': '批次剩余',
  'expiry.allTpl': '全部 {quantity}',
  'expiry.submit': '报废',
  'expiry.submitTpl': '报废 {quantity}',
  'expiry.doneTpl': '{name}：已记录报废 {quantity}',
};
