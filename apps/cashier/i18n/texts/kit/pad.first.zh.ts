import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pad.first.id';

/**
 * Chinese wording for the number pad; pad.comma is named as the decimal point, not as a comma.
 */
export const texts: SameKeys<typeof id> = {
  'pin.clear': '清除',
  'pin.backspace': '删除一位',
  'pad.comma': '小数点',
  'pad.sign': '切换正负号',
  'pad.dotIsComma': '点号按小数点处理。输入千位数时请只输入数字。',
  'phone.itemEditor.bahan.use': '使用',
  'pad.next': '继续',
  'pad.mostTpl': '最多 {most}',
  'pad.count': '数量',
};
