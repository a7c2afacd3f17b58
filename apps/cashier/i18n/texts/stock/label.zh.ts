/*
 * Chinese wording for printing price labels, singly or for arrived goods.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './label.id';

/**
 * 张 follows {n} whatever the number.
 */
export const texts: SameKeys<typeof id> = {
  'label.jobTpl': '标签 {name}',
  'label.print': '打印价格标签',
  'label.copies': '打印几张标签？',
  'label.submit': '打印',
  'label.offer': '打印标签',
  'label.offerTitle': '到货商品标签',
  'label.printTpl': '打印 {n} 张标签',
};
