/*
 * Chinese messages for refused purchasing, transfer and supplier payment steps.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './purchasing.id';

/**
 * No slots here: the texts say that an amount is too high without naming the limit.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.poReceivedBeyondOwed': '超过了订单的未到数量，请再检查一下。',
  'error.code.poReceiveStale': '订单刚刚有变动，请核对后再收货。',
  'error.code.batchHasLess': '这个批次没有剩这么多。',
  'error.code.transferAboveStock': '这里的库存不够调出这么多。',
  'error.code.transferDestinationInvalid': '请选择其他目标门店。',
  'error.code.supplierBillOverpaid': '金额超过了这张账单的未付部分。',
  'error.code.supplierBillSettled': '这张账单已付清或已取消。',
};
