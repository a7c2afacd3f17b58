/*
 * Chinese texts for the subtitle fields, SKU copying and two reasons that block a removal.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './itemSubtitle.id';

/**
 * The placeholders are examples of a subtitle, so they are adapted to each trade and needn't
 * translate the Indonesian.
 */
export const texts: SameKeys<typeof indonesian> = {
  'catalogItemEditor.field.subtitle': '副标题',
  'catalogItemEditor.field.subtitlePlaceholder': '冰爽香滑',
  'catalogItemEditor.field.subtitlePlaceholderRetail': '新规格',
  'catalogItemEditor.field.subtitlePlaceholderJasa': '清爽整洁',
  'catalogItemEditor.field.subtitleEn': '英文副标题',
  'catalogItemEditor.field.subtitleZh': '中文副标题',
  'phone.itemEditor.menu.copySku': '复制 SKU',
  'phone.itemEditor.skuCopied': 'SKU 已复制',
  'itemRemoval.reason.promos': '优惠',
  'itemRemoval.reason.rentals': '计时套餐',
};
