import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.paymentNotCorrectable': '这笔付款的方式不能更改。',
  'error.code.orderNotPaid': '该账单尚未付款。',
  'error.code.orderAlreadyVoided': '该交易已作废。',
  'error.code.overpaidAlreadyReturned': '多付的款项已退还。',
  'error.code.refundAmountChanged': '退款金额有变动，请核对后再确认。',
  'error.code.refundNothingToReturn': '没有可退的金额了。',
  'error.code.refundLineNotFound': '该商品已不在此交易中。',
  'error.code.refundKeyReused': '该退款已处理，请重新载入交易。',
};
