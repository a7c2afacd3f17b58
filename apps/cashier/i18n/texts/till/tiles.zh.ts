/*
 * Holds the Chinese wording for the till's layout settings as a flat table typed from the
 * Indonesian one.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tiles.id';

/**
 * columnsDesc states an inverse relation, more columns and smaller cards, that a rewording must
 * not turn round.
 */
export const texts: SameKeys<typeof indonesian> = {
  'tiles.panel': '收银画面',
  'tiles.title': '商品列表',
  'tiles.desc': '仅对本设备生效。',
  'tiles.layout': '样式',
  'tiles.card': '卡片',
  'tiles.list': '列表',
  'tiles.columns': '列数',
  'tiles.columnsAuto': '自动',
  'tiles.columnsDesc': '列数越多，卡片越小。',
  'tiles.sort': '排序',
  'tiles.manual': '按列表',
  'tiles.alpha': '名称',
  'tiles.photos': '显示图片',
  'tiles.prices': '显示价格',
  'tiles.stock': '显示剩余库存',
  'tiles.signature': '招牌',
  'tiles.hideSoldOut': '隐藏库存为零的商品',
  'tiles.hideSoldOutDesc': '搜索时仍可找到。',
};
