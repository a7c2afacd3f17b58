import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'preorder.newDate.err.ready_at_invalid': '日期不对，请重新选择。',
  'preorder.newDate.err.ready_at_too_far': '日期太远，请选近一点的。',
  'preorder.newDate.err.bags_invalid': '袋数不对。',
  'preorder.newDate.err.bags_below_collected': '袋数少于已取走的数量。',
  'preorder.settings.lead.invalid': '备货天数不对。',
  'error.code.preorderTillsOutdated': '有收银机版本过旧，请先更新。',
  'error.code.preorderReadyTooMany': '备好的数量超过订购数量。',
  'error.code.preorderSplitBillChanged': '价钱有变，请再看一次后拆分。',
  'error.code.preorderSplitQtyInvalid': '这个预订不能这样拆分。',
  'error.code.paymentPending': '它的二维码还可以付款，请等它结束。',
};
