/*
 * Says in Chinese what restoring or deleting ways to pay changes and what it keeps.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './methodSettings.id';

/**
 * {n} stands in full-width brackets, as Chinese text has them.
 */
export const texts: SameKeys<typeof indonesian> = {
  'settings.payments.othersTpl': '其他方式（{n}）',
  'settings.payments.restore': '恢复默认',
  'settings.payments.restoreTitle': '恢复默认付款方式？',
  'settings.payments.restoreBody':
    '启用项和顺序恢复为新门店的设置。您起的名称、会员余额和自定义付款方式保留。',
  'settings.payments.custom.moneyVia': '收款途径',
  'settings.payments.custom.deleteBody': '收银机将无法再使用。已用此方式付款的销售仍会保留。',
  'error.code.paymentMethodsEmpty': '至少要启用一种付款方式。请先启用其他方式。',
  'error.code.customMethodNameTaken': '已有同名的付款方式。',
};
