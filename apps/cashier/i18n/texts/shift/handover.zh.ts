import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handover.id';

export const texts: SameKeys<typeof id> = {
  'handoverReport.title': '交接',
  'handoverReport.slip': '交接单',
  'handoverReport.stillTpl': '关班前，此钱箱仍记在{name}名下',
  'handoverReport.takenTpl': '{to} 从 {from} 接手钱箱',
  'handoverReport.ofTpl': '{from} 的钱箱',
  'handoverReport.inDrawer': '钱箱现金',
  'handoverReport.billsToTpl': '{n} 张未结账单转给 {name}',
  'handoverReport.billsTpl': '未结账单（{n}）',
  'handoverReport.print': '打印并继续',
  'handoverReport.slipTitle': '钱箱交接单',
  'handoverReport.from': '交出',
  'handoverReport.to': '接手',
  'handoverReport.began': '班次开始',
  'handoverReport.handed': '交接时间',
  'handoverReport.asOf': '截至',
  'handoverReport.gives': '交出人',
  'handoverReport.takes': '接手人',
  'handoverReport.approves': '批准人',
  'handoverReport.printLabel': '钱箱交接单',
  'handoverReport.printQueued': '交接单已发送到打印机。',
  'handoverReport.error.loadFailed': '暂时无法打开交接单，请稍后再试。',
  'share.handoverHeadline': '钱箱交接 {outlet}，{date}',
};
