/*
 * Chinese texts for late QRIS money: a banner, the instructions and a notice for one order.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qrisToReturn.id';

/**
 * {amount} stands mid-sentence, so its value should be a bare sum.
 */
export const texts: SameKeys<typeof indonesian> = {
  'qrisToReturn.bannerTpl': '有 {amount} 的 QRIS 款项需退给顾客',
  'qrisToReturn.title': '需退回的 QRIS 款项',
  'qrisToReturn.how': '款项在订单结束后才到账。请在 QRIS 服务商的应用中退回，不要从钱箱支付。',
  'qrisToReturn.done': '已退回',
  'qrisToReturn.orderTpl': '订单 {number}',
  'qrisToReturn.nowTpl': '订单 {number} 也已用 QRIS 付款。请把 {amount} 退给顾客。',
};
