/*
 * Gives the Chinese labels for transaction filters, payment states and row captions, typed from
 * the Indonesian table.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './transactions.id';

/**
 * `refund` says outright that the full sum went back, to stand clear of refundPartial. debtTitle
 * marks an unpaid tab and settlementBadge the payment of one, so swapping them would reverse the
 * meaning.
 */
export const texts: SameKeys<typeof id> = {
  'tx.kind.all': '全部',
  'tx.kind.fnb': '餐饮',
  'tx.kind.rental': '租用',
  'tx.priceList.all': '全部价格',
  'tx.priceList.retail': '零售',
  'tx.priceList.wholesale': '批发',
  'retail.sales.period.today': '今天',
  'retail.sales.period.7d': '7 天',
  'retail.sales.period.30d': '30 天',
  'fulfillment.in_store': '店内购买',
  'fulfillment.pickup': '自取',
  'phone.transaksi.status.paid': '已付款',
  'phone.transaksi.status.open': '未付款',
  'phone.transaksi.status.partial': '部分付款',
  'phone.transaksi.status.void': '已作废',
  'phone.transaksi.status.refund': '已全额退款',
  'phone.transaksi.status.refundPartial': '部分退款',
  'txdetail.debtTitle': '赊账未结',
  'txdetail.settlementBadge': '赊账还款',
  'tx.row.tableTpl': '{code} 号桌',
  'tx.row.guestTpl': '客人：{name}',
  'tx.row.serviceSale': '服务销售',
  'retail.serialPick.snTpl': '序列号 {serial}',
  'tx.detail.snRefunded': '已退款',
};
