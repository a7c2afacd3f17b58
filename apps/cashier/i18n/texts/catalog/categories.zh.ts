/*
 * Chinese texts for managing categories and for warning about the tax lost when one is removed.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './categories.id';

/**
 * The quoted “其他” is where the items end up, so it must match that category's name on screen.
 * {pct} brings its own percent sign.
 */
export const texts: SameKeys<typeof indonesian> = {
  'categories.open': '管理分类',
  'categories.title': '分类',
  'categories.hint': '顺序与收银菜单上方一致。',
  'categories.upTpl': '上移{name}',
  'categories.name': '分类名称',
  'categories.partOf': '所属分类',
  'categories.partOfHint': '除非另有工位，否则在同一工位制作。',
  'categories.partOfNone': '无',
  'categories.remove': '删除',
  'categories.taxLostTpl':
    '其中的商品征收 {pct} 娱乐税。删除此分类后将不再计算该税。如仍需缴纳，请先把商品移到其他征收此税的分类。',
  'categories.removedTpl': '已删除{name}，其中的商品归入“其他”。',
  'categories.removed': '已删除，但仍有商品',
  'categories.restore': '恢复',
  'categories.restoreTpl': '恢复{name}',
  'categories.failed': '分类未能更改，请重试。',
};
