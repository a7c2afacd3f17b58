/*
 * Chinese sentences for payment refusals, each a short reason, often followed by the next step for
 * the cashier.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * A payment that has arrived cannot be cancelled, while one that has not arrived yet is a separate
 * message, so the two must not be merged.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.receiptTokenTaken': '此小票地址已被占用，请重新生成小票。',
  'error.code.gatewayUnreachable': 'QRIS 服务没有响应，请重试或改用其他付款方式。',
  'error.code.qrisNotSettled': 'QRIS 付款尚未到账。',
  'error.code.qrisRefused': 'Midtrans 拒绝了此付款码，请改用其他付款方式。',
  'error.code.qrisChargePending': '还有 QRIS 付款码待支付。',
  'error.code.aggregatorChargeExists': '该账单已有待支付的 QRIS 付款码。',
  'error.code.noLiveCharge': '没有待支付的 QRIS 付款码。',
  'error.code.paymentAlreadySettled': '款项已到账，无法取消。',
  'error.code.paymentNotFound': '找不到该付款。',
  'error.code.midtransDisabled': '本门店未启用自动 QRIS。',
  'error.code.paymentMethodOff': '本店不接受该付款方式，请选择其他方式。',
  'error.code.customMethodNameInvalid': '请填写付款方式名称。',
  'error.code.customMethodRailInvalid': '请选择付款方式类型。',
};
