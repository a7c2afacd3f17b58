/*
 * Chinese texts for tips and vouchers at payment, including a voucher accepted now and checked
 * later when the till is online again.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tipVoucher.id';

/**
 * A failed check is worded as temporary and offers another way to pay, unlike a cancelled voucher,
 * which is final.
 */
export const texts: SameKeys<typeof indonesian> = {
  'paysheet.bill': '账单',
  'paysheet.tip.none': '不加小费',
  'paysheet.tip.other': '其他',
  'paysheet.tip.addTpl': '加小费 {amount}',
  'paysheet.tip.afterTaxNote': '小费不计税。',
  'paysheet.tip.afterTaxNoteNoPb1': '小费不计税。',
  'paysheet.tip.afterTaxNoteNoPpn': '小费不计税。',
  'paysheet.methodDesc.voucher': '券上的号码',
  'voucher.ask': '用代金券支付',
  'voucher.code': '代金券码',
  'voucher.use': '使用代金券',
  'voucher.takenTpl': '代金券 {amount}',
  'voucher.removeTpl': '移除代金券 {code}',
  'voucher.uncheckedTpl': '{code}，联网后再核对',
  'voucher.coversAll': '代金券足够支付',
  'voucher.restIsLost': '代金券余额不退。',
  'voucher.notYet': '这张代金券还没到使用日期。',
  'voucher.void': '这张代金券已作废。',
  'voucher.failed': '代金券暂时无法核对。请重试，或换一种付款方式。',
};
