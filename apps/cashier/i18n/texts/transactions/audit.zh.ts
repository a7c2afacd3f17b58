import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './audit.id';

export const texts: SameKeys<typeof indonesian> = {
  'audit.unproven': '离线时在收银台决定，操作人身份未经证实。',
  'txdetail.audit.event.promotion_differs': '排队上传的优惠与规则不符',
  'txdetail.audit.event.price_below_menu': '低于菜单价售出',
  'txdetail.audit.event.payment_method_off': '使用了已停用的付款方式',
  'txdetail.audit.event.debt_above_sale': '赊账金额高于销售额',
  'txdetail.audit.event.debt_of_nobody': '赊账但没有顾客姓名',
  'txdetail.audit.event.pay_out': '从钱箱取出现金',
  'txdetail.audit.event.shift_close_with_variance': '关班时金额有差异',
  'txdetail.audit.event.drop': '现金存入保险箱',
  'txdetail.audit.event.pay_in': '向钱箱放入现金',
  'txdetail.audit.event.no_sale': '未销售而打开钱箱',
  'txdetail.audit.event.cart_cleared': '购物车被清空，未成交',
  'txdetail.audit.event.shift_auto_closed': '班次自动结束，钱箱未清点',
  'txdetail.audit.event.supplier_bill_overpaid': '付给供应商的金额超过账单',
  'txdetail.audit.event.pay_out_not_happened': '支出实际未发生',
  'txdetail.audit.event.expense_voided': '费用已作废',
  'txdetail.audit.event.supplier_bill_cancelled': '供应商账单已取消',
  'txdetail.audit.event.delivery_corrected': '收货记录已更正',
  'txdetail.audit.event.pin_reset': 'PIN 已重置',
  'audit.shift': '值得留意',
  'txdetail.audit.event.sent_unproven': '由无权限的人事后发送',
  'txdetail.audit.sentByTpl': '由 {name} 发送',
  'txdetail.audit.event.visit_unpaid': '预约顾客未付款离开',
};
