/*
 * Gives the Chinese wording for reporting a problem and for granting or removing a reduction.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './issues.id';

/**
 * refundHint covers goods already paid for, where money goes back as a refund rather than through
 * a reduction here.
 */
export const texts: SameKeys<typeof id> = {
  'titipanIssue.title': '报告问题',
  'titipanIssue.kind.rusak': '损坏',
  'titipanIssue.kind.luntur': '褪色',
  'titipanIssue.kind.hilang': '丢失',
  'titipanIssue.kind.susut': '缩水',
  'titipanIssue.kind.lainnya': '其他',
  'titipanIssue.refundHint': '已付款。如需退款，请在“交易”中点击“退款”。要重做？请新开一单。',
  'titipanIssue.what': '发生了什么？',
  'titipanIssue.pickKind': '请选择问题',
  'titipanIssue.note': '简单说明',
  'titipanIssue.cut': '减免金额',
  'titipanIssue.saved': '已记录 {nota} 的问题',
  'titipanIssue.savedCut': '已记录 {nota} 的问题，现在合计 {amount}。',
  'titipanIssue.takeBack': '取消减免',
  'titipanIssue.takenBack': '{nota} 的减免已取消，现总额为 {amount}。',
};
