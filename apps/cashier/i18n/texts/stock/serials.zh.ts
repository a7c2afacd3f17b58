/*
 * Chinese labels for the status lookup of a single piece and for entering serial numbers.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './serials.id';

/**
 * The counter puts both figures before one measure word, so 2 and 3 give “已录入 2/3 个” with no
 * singular or plural choice.
 */
export const texts: SameKeys<typeof indonesian> = {
  'stock.place.serials': '序列号',
  'serial.lookupHint': '扫描商品上的序列号，查看是在库、已售还是已退回。',
  'serial.status.in_stock': '在库',
  'serial.status.sold': '已售',
  'serial.status.returned': '已退回',
  'serial.status.written_off': '已报废',
  'serial.soldOnTpl': '{when} 售出',
  'serial.toSale': '查看交易',
  'serial.to.in_stock': '放回库存',
  'serial.to.returned': '标记为退回',
  'serial.to.written_off': '报废',
  'serial.correct': '号码有误',
  'serial.right': '正确的号码',
  'receive.lack.serials': '序列号不完整',
  'serial.enter': '扫描或输入序列号',
  'serial.enteredTpl': '已录入 {n}/{of} 个',
  'serial.removeTpl': '删除 {serial}',
};
