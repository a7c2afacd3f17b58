/*
 * Chinese words for the receipt slip and the names of its print jobs.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './slip.id';

/**
 * {copy} and {total} each carry their own measure word.
 */
export const texts: SameKeys<typeof indonesian> = {
  'slip.thanks': '谢谢惠顾',
  'slip.taxWithin': '含税',
  'slip.paidAhead': '之前已付',
  'slip.voided': '订单已取消',
  'slip.refundedTpl': '已退款 {time}',
  'slip.qrHint': '扫码在手机上看小票',
  'print.job.receiptTpl': '小票 {number}',
  'print.job.receiptCopyTpl': '小票 {number}，第 {copy} 张，共 {total} 张',
};
