/*
 * Chinese wording for selling services or goods and for the materials a service uses up.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './serviceRecipe.id';

/**
 * 3 袋 and 4.2 公斤 are fixed text and only {cost} varies, so changing a sample amount here also
 * changes which cost belongs beside it.
 */
export const texts: SameKeys<typeof id> = {
  'catalogItemEditor.field.namePlaceholderRetail': '香皂',
  'catalogItemEditor.field.namePlaceholderJasa': '服务名称',
  'weighKind.pieceRetail': '件',
  'service.sells': '销售内容',
  'service.service': '服务',
  'service.goods': '商品',
  'service.basis': '材料用量',
  'service.basis.measured_kg': '每公斤',
  'service.basis.per_line': '每次称重',
  'service.basis.per_bag': '每袋',
  'service.basis.measured_kgHint': '越重，用得越多。',
  'service.basis.per_lineHint': '不论轻重，用量相同。',
  'service.basis.per_bagHint': '每一袋各用一份。',
  'service.basis.exampleBagsTpl': '例如 3 袋：成本 {cost}',
  'service.bag': '袋',
  'service.basis.exampleTpl': '例如 4.2 公斤：成本 {cost}',
  'service.costOfLoad': '每次称重成本',
};
