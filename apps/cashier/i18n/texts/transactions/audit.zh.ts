import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './audit.id';

export const texts: SameKeys<typeof indonesian> = {
  'audit.unproven': '离线时在收银台决定，操作人身份未经证实。',
  'txdetail.audit.event.price_below_menu': '低于菜单价售出',
  'txdetail.audit.event.payment_method_off': '使用了已停用的付款方式',
  'txdetail.audit.event.debt_above_sale': '赊账金额高于销售额',
  'txdetail.audit.event.debt_of_nobody': '赊账但没有顾客姓名',
  'txdetail.audit.event.pay_out': '从钱箱取出现金',
  'txdetail.audit.event.shift_close_with_variance': '交班时金额有差异',
};
