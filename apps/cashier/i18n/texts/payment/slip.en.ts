/*
 * English words printed on the receipt slip, and the names of its print jobs.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './slip.id';

/**
 * The copy template counts within a set: copy 2 and total 3 give copy 2 of 3.
 */
export const texts: SameKeys<typeof indonesian> = {
  'slip.thanks': 'Thank you',
  'slip.taxWithin': 'Tax included',
  'slip.paidAhead': 'Paid earlier',
  'slip.voided': 'ORDER CANCELLED',
  'slip.refundedTpl': 'Refunded {time}',
  'slip.qrHint': 'Scan for the receipt on your phone',
  'print.job.receiptTpl': 'Receipt {number}',
  'print.job.receiptCopyTpl': 'Receipt {number}, copy {copy} of {total}',
};
