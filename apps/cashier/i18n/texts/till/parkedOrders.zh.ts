import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './parkedOrders.id';

export const texts: SameKeys<typeof indonesian> = {
  'parkedOrders.title': '挂单',
  'parkedOrders.countTpl': '{n} 单待继续',
  'parkedOrders.tableTpl': '{code} 号桌',
  'parkedOrders.guestsTpl': '{n} 位',
  'parkedOrders.resume': '继续',
  'parkedOrders.discardTpl': '删除 {time} 的挂单',
  'parkedOrders.empty': '没有挂单',
  'parkedOrders.emptyHint': '切换到其他客人时，未下单的商品会保存在这里。',
  'parkedOrders.toTill': '去收银台',
};
