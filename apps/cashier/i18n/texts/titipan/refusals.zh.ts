/*
 * Explains in Chinese why a drop-off action was refused, keyed by error code and, for deposits, by
 * a further reason.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Reason suffixes such as no_agreed_deposit and full_price are identifiers and stay untranslated.
 * The two must remain distinct: in one no deposit was ever agreed, in the other the order was paid
 * in full, so nothing counts as a deposit. amountOverBalance concerns a sum above what is still
 * owed.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.titipanUnavailable': '本门店暂时无法收件。',
  'error.code.titipanNotOpen': '该订单已完成或已取消。',
  'error.code.titipanNoBill': '这是收件订单，不是账单。请在“收件”中打开。',
  'error.code.titipanChanged': '该订单刚在别处被修改，请重新查看。',
  'error.code.titipanMoneyAwaited': '订金仍在从另一台收银机发送，请稍候。',
  'error.code.titipanPartlyFetched': '部分物品已被取走，订单无法取消。',
  'error.code.estimateNotWaiting': '该报价已有答复或已过期。',
  'error.code.amountOverBalance': '金额超过了待付余额。',
  'error.code.titipanClosed': '该订单已被取走。',
  'error.code.titipanPaidInFull': '该订单已付清。',
  'error.code.titipanNoLetter': '本设备还没有单号字母，请联网片刻。',
  'error.code.titipanEditInvalid': '订单修改有误，请检查。',
  'error.code.titipanSettingsInvalid': '收件设置有误，请检查。',
  'error.code.cancelFeeTooHigh': '取消费超过允许金额。',
  'error.code.forfeitNotDue': '这笔订金还不能没收。',
  'error.code.forfeitNotDue.not_due': '期限未到，订金还不能没收。',
  'error.code.forfeitNotDue.unavailable': '商品无货，订金须退还。',
  'error.code.forfeitNotDue.not_covered': '该订单条款不允许没收订金。',
  'error.code.forfeitNotDue.no_agreed_deposit': '该订单没有约定订金。',
  'error.code.forfeitNotDue.non_money_tender': '订金是用积分或代金券付的，不能没收。',
  'error.code.forfeitNotDue.payment_pending': '还有付款在处理中，请稍等。',
  'error.code.forfeitNotDue.no_money': '该订单还没有收到款项。',
  'error.code.forfeitNotDue.handed_back_before': '这笔订金之前已退还。',
  'error.code.forfeitNotDue.full_price': '该订单已付全款，没有订金可没收。',
};
