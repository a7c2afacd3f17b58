/*
 * Supplies the Chinese labels for the list of menu items, from search and column heads to row
 * status and empty states.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './menuManager.id';

/**
 * The sizes text uses a measure word, so it reads the same for any {n}: 3 gives “3 种规格”.
 */
export const texts: SameKeys<typeof id> = {
  'menuManager.search': '搜索名称或 SKU',
  'menuManager.create': '添加品项',
  'menuManager.noCategory': '其他',
  'menuManager.unnamed': '未命名',
  'menuManager.col.item': '品项',
  'menuManager.col.category': '分类',
  'menuManager.col.variants': '规格',
  'menuManager.col.sellable': '状态',
  'menuManager.col.price': '价格',
  'menuManager.row.active': '在售',
  'menuManager.row.scheduled': '限时',
  'menuManager.row.notSellable': '停售',
  'menuManager.row.sizesTpl': '{n} 种规格',
  'menuManager.empty.title': '菜单为空',
  'menuManager.empty.hint': '添加第一个品项，收银台即可销售。',
  'menuManager.empty.searchTitle': '没有匹配项',
  'menuManager.empty.searchHint': '换个词或用 SKU 试试。',
  'menuManager.empty.filterHint': '这里还没有品项。',
};
