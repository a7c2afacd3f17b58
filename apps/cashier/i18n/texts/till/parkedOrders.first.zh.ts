import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './parkedOrders.first.id';

export const texts: SameKeys<typeof indonesian> = {
  'parkedOrders.cartEmpty': '还没有商品',
  'parkedOrders.summary.single': '{count} {name}',
  'parkedOrders.summary.multi': '{count} 件：{first} 和另外 {rest} 种',
};
