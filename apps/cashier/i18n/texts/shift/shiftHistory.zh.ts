import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftHistory.id';

export const texts: SameKeys<typeof id> = {
  'phone.more.riwayatShift.label': '历史班次',
  'phone.more.riwayatShift.sub': '每个班次的现金和报告',
  'reports.item.zreports': '历史班次',
  'reports.z.closedByTpl': '{name} 结班',
  'reports.z.dayTpl': '{n} 个班次 · {amount}',
  'reports.z.heroSentence': '来自 {n} 个班次',
  'reports.z.shiftsTpl': '{n} 个班次',
  'reports.z.taxes': '税',
  'reports.z.countedTpl': '实点 {counted}',
  'reports.z.countedOfTpl': '实点 {counted} / 应有 {expected}',
  'reports.z.expectedTpl': '应有 {expected}',
  'reports.z.allCashiers': '全部收银员',
  'reports.z.whichCashier': '哪位收银员？',
  'reports.z.seeWeek': '查看最近 7 天',
  'phone.bisnis.zreport.notCounted': '未清点',
  'phone.bisnis.zreport.variance.exact': '一致',
  'phone.bisnis.zreport.month.received': '收到的钱',
  'phone.bisnis.zreport.month.none': '这些日子还没有关班。',
  'phone.bisnis.zreport.month.variance': '钱箱现金',
  'phone.bisnis.zreport.month.shortTpl': '少 {amount}',
  'phone.bisnis.zreport.month.overTpl': '多 {amount}',
  'phone.bisnis.zreport.month.uncounted': '未清点',
  'phone.bisnis.zreport.month.tips': '小费',
  'phone.bisnis.zreport.month.delivery': '配送费',
};
