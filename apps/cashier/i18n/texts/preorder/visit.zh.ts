import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './visit.id';

export const texts: SameKeys<typeof id> = {
  'preorderVisit.title': '预订',
  'preorderVisit.name': '姓名',
  'preorderVisit.phone': '手机号',
  'preorderVisit.deposit': '订金',
  'preorderVisit.minimum': '至少 {amount}',
  'preorderVisit.pay.full': '全付',
  'preorderVisit.pay.deposit': '订金',
  'preorderVisit.pay.pickup': '取货时',
  'preorderVisit.taken': '现在带走的',
  'preorderVisit.rest': '取货时再付',
  'preorderVisit.goOn': '去付款',
  'preorderVisit.order': '现在预订',
  'preorderVisit.nameFirst': '请先填姓名',
  'preorderVisit.more': '订金不够',
  'preorderVisit.terms.fee': '取消扣 {amount}。',
  'preorderVisit.terms.feePct': '取消扣 {pct}%。',
  'preorderVisit.terms.free': '取消不扣款。',
  'preorderVisit.terms.forfeit': '{n} 天不取，订金不退。',
  'preorderVisit.terms.gone': '缺货全额退款。',
};
