/*
 * Chinese texts for a QRIS payment, covering the wait for the money, the ways a code can end and
 * the cases where money must be collected or given back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qris.id';

/**
 * When the money is there but closing failed, the text asks for another press, not another
 * payment, since the customer has paid already.
 */
export const texts: SameKeys<typeof indonesian> = {
  'qris.scan': '请客人扫描此二维码',
  'qris.trial': '试用，不会有款项到账',
  'qris.codeA11y': '本次付款的 QRIS 二维码',
  'qris.waiting': '等待付款',
  'qris.noAnswer': '暂时读不到状态，稍后自动重试。',
  'qris.ending': '正在作废此码',
  'qris.check': '立即查询',
  'qris.again': '生成新二维码',
  'qris.paidByOther': '刚才的二维码已有人付款，这是新的二维码。',
  'qris.partPaidTpl': 'QRIS 已到账 {amount}，请收取余额。',
  'qris.goesBackTpl': '{what}。请把 QRIS 付的 {amount} 退给顾客。',
  'qris.expired': 'QRIS 二维码已过期，请重新生成。',
  'qris.rejected': 'QRIS 付款被拒绝。',
  'qris.refunded': 'QRIS 款项已退还客人。',
  'qris.failed': '无法生成 QRIS 二维码。',
  'qris.notEnded': 'QRIS 二维码未能取消，客人仍可付款。请重试。',
  'error.qrisSettledCloseFailed': 'QRIS 已到账，但账单尚未结清。请再按一次结清。',
  'qris.endedElsewhere': '此二维码已在其他收银台结束。',
  'qris.endAndTake': '结束 QRIS 并收款',
  'qris.arrivedTpl': 'QRIS 已到账 {amount}',
  'error.code.qrisMoneyWaits': '此账单的 QRIS 款项已到账，请重新打开付款。',
};
