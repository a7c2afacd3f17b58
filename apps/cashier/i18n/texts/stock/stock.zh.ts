/*
 * Chinese labels for the stock list, its filters and its count, arrival and waste entries.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stock.id';

/**
 * Quantities follow the characters without a space, so 5 gives “现有5”. The name template uses the
 * full-width colon.
 */
export const texts: SameKeys<typeof id> = {
  'stock.search': '查找商品',
  'stock.filter.all': '全部',
  'stock.filter.short': '需要补货',
  'stock.filter.uncounted': '未盘点',
  'stock.class.out': '已售罄',
  'stock.class.low': '库存不足',
  'stock.class.ok': '充足',
  'stock.class.uncounted': '尚未盘点',
  'stock.withMinimumTpl': '{state} · 最低{minimum}',
  'stock.noneFound': '没有匹配的商品',
  'stock.empty': '还没有计算库存的商品。请在菜单中为商品开启“计算库存”。',
  'stock.intent.count': '盘点',
  'stock.intent.in': '入库',
  'stock.intent.waste': '报废',
  'stock.nowTpl': '现有{quantity}',
  'stock.afterTpl': '变为{quantity}',
  'stock.savedTpl': '{name}：{quantity}',
};
