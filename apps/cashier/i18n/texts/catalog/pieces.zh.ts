/*
 * Chinese wording for counting goods that are also sold by weight.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pieces.id';

/**
 * The stock sample inside onHint stays in its Indonesian form, “3 ekor · 4,2 kg”.
 */
export const texts: SameKeys<typeof id> = {
  'pieces.on': '同时按个数清点',
  'pieces.onHint': '适合鸡、鱼或甜瓜。库存会显示“3 ekor · 4,2 kg”。',
  'pieces.askTpl': '销售时询问有几{label}',
  'pieces.askHint': '关闭时按重量估算个数。',
  'pieces.word': '计数单位',
  'pieces.nominalTpl': '每{label}重量',
  'pieces.nominalHint': '没有库存时用来估算；有货后按实际重量。',
  'pieces.nominalNone': '清空',
  'pieces.lowIn': '库存不足提醒按',
};
