/*
 * Chinese wording for stock figures, customer orders and sold-out messages.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './figures.id';

/**
 * In orderedKeptTpl, {kept} tells how many of the ordered goods are set aside: 5 ordered and 3
 * kept reads "顾客预订 5，留货 3".
 */
export const texts: SameKeys<typeof id> = {
  'stock.sizesOutTpl': '缺：{list}',
  'stock.outHeldTpl': '库存 0 · 其他账单占 {held}',
  'stock.outOrderedTpl': '库存 0 · 预订占 {held}',
  'stock.outHereTpl': '库存 0 · 本单占用 {held}',
  'toast.stockLimitTpl': '{name}只有 {remaining} 份，都已在订单里',
  'toast.stockLimitHeldTpl': '{name}：本单可用 {remaining}，其他账单占 {held}',
  'toast.stockLeftTpl': '{name}只剩 {left} 份',
  'products.outOfStockToastTpl': '{name}已售罄',
  'products.outOfStockHeldToastTpl': '{name}已售罄，其他账单占 {held}',
  'stock.orderedTpl': '顾客预订 {n}',
  'stock.orderedKeptTpl': '顾客预订 {n}，留货 {kept}',
  'stock.countAsideTpl': '为顾客留的或已装上的 {quantity} 也要一起盘点',
};
