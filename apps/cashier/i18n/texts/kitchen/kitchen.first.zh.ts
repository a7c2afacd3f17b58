/*
 * Labels kitchen tickets in Chinese, including moved tables, collection times and reprints.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchen.first.id';

/**
 * {time} comes before its verb here, unlike in Indonesian, so templates must be filled whole.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchen.orderNote': '整单备注',
  'kitchen.allergy': '过敏',
  'kitchen.cancelled': '取消',
  'kitchen.moved': '换桌',
  'kitchen.movedTpl': '{from} 换到 {to}',
  'kitchen.fetchTpl': '{time} 取餐',
  'kitchen.remaining': '还需制作',
  'kitchen.otherLines': '其他',
  'print.job.kitchenTpl': '厨房单 {number}',

  'kitchenPrint.again': '重打：请先核对',
};
