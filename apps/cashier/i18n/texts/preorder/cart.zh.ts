/*
 * Chinese texts for preorders in the cart, with the sums for now and pickup.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './cart.id';

/**
 * {day} comes before 可取, so its value opens the phrase.
 */
export const texts: SameKeys<typeof id> = {
  'preorderCart.ask': '预订，{day} 可取',
  'preorderCart.takeOne': '从货架上拿',
  'preorderCart.tile': '可预订',
  'preorderCart.make': '改为预订',
  'preorderCart.ready': '{day} 可取',
  'preorderCart.tag': '预订，{day} 可取。修改',
  'preorderCart.dayTitle': '什么时候可以取？',
  'preorderCart.takeNow': '现在带走',
  'preorderCart.total': '合计',
  'preorderCart.later': '取货时付，{n} 件预订',
  'preorderCart.now': '现在付',
};
