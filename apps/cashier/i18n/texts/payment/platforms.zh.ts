/*
 * Chinese texts for delivery app orders, from choosing the source to recording the payment.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './platforms.id';

/**
 * The record button puts {platform} before {amount}, which works because the slots are named and
 * not positional.
 */
export const texts: SameKeys<typeof id> = {
  'ojol.from': '订单来自',
  'ojol.direct': '店内',
  'ojol.number': '订单号',
  'ojol.appTotal': '应用内总额',
  'ojol.appTotalHint': '低于收银总额时填写，差额计为折扣。',
  'ojol.pay.title': '{platform} 订单',
  'ojol.pay.sub': '顾客已在应用内付款。',
  'ojol.pay.note': '收银台无需收款，{platform} 会转到您的账户。',
  'ojol.pay.cta': '记录 {platform} {amount}',
  'ojol.toast.back': '{platform} 订单已完成。',
};
