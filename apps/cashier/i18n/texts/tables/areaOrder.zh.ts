/*
 * Chinese texts for area order and the tables panel.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './areaOrder.id';

/**
 * The name follows the verb directly, without a space.
 */
export const texts: SameKeys<typeof indonesian> = {
  'areaOrder.title': '区域顺序',
  'areaOrder.upTpl': '上移{area}',
  'areaOrder.downTpl': '下移{area}',
  'sync.kind.areaOrder': '区域顺序',
  'tablesPanel.title': '餐桌',
  'tablesPanel.desc': '点按餐桌可修改或删除。所有收银机都按此顺序显示区域。',
};
