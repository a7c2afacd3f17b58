/*
 * Chinese wording for picking items from sample menus or sample goods.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './starterMenu.id';

/**
 * The Retail twins change both noun and measure word: with 5 as {count}, submitTpl reads 添加5个菜品
 * and submitTplRetail 添加5件商品. Copying one over the other would call goods dishes.
 */
export const texts: SameKeys<typeof id> = {
  'starterMenu.open': '从示例菜单中选择',
  'starterMenu.title': '示例菜单',
  'starterMenu.hint': '勾选您出售的菜品，价格可以修改。',
  'starterMenu.pack.coffee_shop': '咖啡店',
  'starterMenu.pack.restoran_indonesia': '印尼餐馆',
  'starterMenu.pack.bakery': '面包店',
  'starterMenu.pack.bubble_tea': '奶茶店',
  'starterMenu.all': '全选',
  'starterMenu.allOfTpl': '全选{category}',
  'starterMenu.priceOfTpl': '{name}的价格：{price}',
  'starterMenu.submitTpl': '添加{count}个菜品',
  'starterMenu.none': '请先选择菜品',
  'starterMenu.addedTpl': '已添加{count}个菜品',
  'starterMenu.pack.retail': '杂货店',
  'starterMenu.openRetail': '从示例商品中选择',
  'starterMenu.titleRetail': '示例商品',
  'starterMenu.hintRetail': '勾选您出售的商品，价格可以修改。',
  'starterMenu.submitTplRetail': '添加{count}件商品',
  'starterMenu.noneRetail': '请先选择商品',
  'starterMenu.addedTplRetail': '已添加{count}件商品',
  'starterMenu.isThere': '已有',
};
