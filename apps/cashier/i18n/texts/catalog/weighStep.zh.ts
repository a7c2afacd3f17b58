/*
 * Chinese wording for the starting figure at weighing and for a change of unit.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './weighStep.id';

/**
 * fromTpl wraps {time} on both sides, 从 before and 起 after.
 */
export const texts: SameKeys<typeof indonesian> = {
  'weighStep.title': '称重起始量',
  'weighStep.hint': '收银台称重时的初始数字，留空则使用默认值。',
  'weighStep.usual': '使用默认值',
  'weighKind.sizePricesMissing': '请按新单位填写每个规格的价格。',
  'weighKind.ends.title': '其他价格也一并结束吗？',
  'weighKind.ends.hint': '这些价格按旧单位计算，将不再使用：',
  'weighKind.ends.yes': '是，结束',
  'weighKind.ends.fromTpl': '从 {time} 起',
};
