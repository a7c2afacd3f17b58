/*
 * Chinese texts for ending a preorder by cancelling it, marking its goods unavailable or keeping
 * the deposit.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './endings.id';

/**
 * Marking goods as unavailable asks staff to tell the customer, since the refund waits until
 * {name} comes to the shop.
 */
export const texts: SameKeys<typeof id> = {
  'preorderCancel.title': '取消预订',
  'preorderCancel.reason.customer_cancel': '顾客取消',
  'preorderCancel.reason.not_available': '缺货',
  'preorderCancel.reason.entry_error': '录入错误',
  'preorderCancel.reason.other': '其他',
  'preorderUnavailable.title': '商品缺货',
  'preorderUnavailable.why': '原因',
  'preorderUnavailable.what': '填写原因',
  'preorderUnavailable.reason.supplier': '供应商缺货',
  'preorderUnavailable.reason.discontinued': '已停产',
  'preorderUnavailable.reason.damaged': '到货损坏',
  'preorderUnavailable.reason.other': '其他',
  'preorderUnavailable.back': '{name} 到店时退还 {amount}。',
  'preorderUnavailable.go': '标记为缺货',
  'preorderUnavailable.done': '{nota} 已标记，请通知顾客。',
  'preorderForfeit.title': '没收订金',
  'preorderForfeit.go': '没收',
  'preorderForfeit.keeps': '留在店内',
  'preorderForfeit.done': '{nota} 已关闭，{amount} 留在店内',
};
