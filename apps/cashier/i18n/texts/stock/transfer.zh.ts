/*
 * Chinese texts for sending goods between outlets and for the warning against receiving them
 * twice.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './transfer.id';

/**
 * In the completion message {n} counts kinds of goods (项), not pieces.
 */
export const texts: SameKeys<typeof id> = {
  'transfer.to': '调往',
  'transfer.sent': '调出',
  'transfer.left': '本店剩余',
  'transfer.hint': '选择要调出的商品，再输入数量。',
  'transfer.choose': '请选择目标门店',
  'transfer.submit': '调出商品',
  'transfer.submitTpl': '调出 {n} 项',
  'transfer.doneTpl': '{n} 项商品已进入{outlet}的库存',
  'transfer.mostTpl': '这里只有 {quantity}。',
  'transfer.cameTpl': '这是{outlet}调来的货吗？',
  'transfer.cameHint': '这些从发出时起就已计入库存，再收一次会重复计算。',
  'transfer.cameYes': '是，已入库',
};
