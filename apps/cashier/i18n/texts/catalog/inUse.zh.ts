/*
 * Chinese reasons that keep an item from being deleted permanently, worded as short nouns to stand
 * inside {where}.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './inUse.id';

/**
 * The measure word follows {n} directly and doesn't change with the number: 1 or 3 both take
 * “笔销售”.
 */
export const texts: SameKeys<typeof id> = {
  'itemRemoval.sheet.usedTpl': '仍在使用：{where}，因此不能永久删除。',
  'itemRemoval.reason.salesMany': '大量销售',
  'itemRemoval.reason.sales': '{n} 笔销售',
  'itemRemoval.reason.stock': '库存记录',
  'itemRemoval.reason.purchases': '采购',
  'itemRemoval.reason.recipes': '{n} 个配方',
  'itemRemoval.reason.pakets': '{n} 个套餐',
  'itemRemoval.reason.stamp': '集章卡',
  'itemRemoval.reason.memberships': '会籍',
  'itemRemoval.reason.sessions': '次卡',
  'itemRemoval.reason.classes': '课程表',
  'itemRemoval.reason.commissions': '提成',
  'itemRemoval.reason.bookings': '预约',
};
