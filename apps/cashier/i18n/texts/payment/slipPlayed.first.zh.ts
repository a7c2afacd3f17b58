/*
 * Chinese receipt lines for played and prepaid time, service and tips.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './slipPlayed.first.id';

/**
 * Chinese nouns do not change with number, so {n} needs no pair of forms here.
 */
export const texts: SameKeys<typeof indonesian> = {
  'slip.played.fromToTpl': '{from} - {to}，{n} 分钟',
  'slip.played.sinceTpl': '{from} 开始，{n} 分钟',
  'slip.played.afterPackageTpl': '超出套餐 {n} 分钟',
  'slip.prepaid.minutesTpl': '{n} 分钟',
  'slip.prepaid.hoursTpl': '{n} 小时',
  'slip.prepaid.untilTpl': '有效期至 {day}',
  'slip.servedByTpl': '服务人员：{names}',
  'slip.tipForTpl': '给 {name} 的小费',
};
