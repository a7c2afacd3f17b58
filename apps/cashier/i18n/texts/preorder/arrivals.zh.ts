/*
 * Chinese texts for keeping arrived goods for preorders.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './arrivals.id';

/**
 * The count is a bare fraction, such as 3/5.
 */
export const texts: SameKeys<typeof id> = {
  'preorderArrivals.title': '有顾客在等这些商品',
  'preorderArrivals.of': '{n}/{all}',
  'preorderArrivals.go': '留给 {n} 单预订',
  'preorderArrivals.done': '已标记 {n} 单预订',
  'preorderArrivals.see': '查看',
};
