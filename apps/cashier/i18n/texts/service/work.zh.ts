/*
 * Supplies the Chinese wording for service pricing, staff, tip base and parked orders.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './work.id';

/**
 * The percentages 5, 10 and 15 are plain text inside tipBaseDesc, not placeholders, so other
 * choices need an edit here.
 */
export const texts: SameKeys<typeof id> = {
  'work.basis': '计价方式',
  'work.perService': '按次',
  'work.perKg': '按公斤',
  'work.least': '最低计重',
  'work.leastHint': '更轻的按此重量计。',
  'work.leastOfOrder': '整单',
  'work.leastOfBag': '每袋',
  'work.isMinimum': '最低价',
  'work.isMinimumHint': '收银员可以收更高的价',
  'work.hasStaff': '由员工完成',
  'work.hasStaffHint': '额外收费（如上门费）请关闭',
  'receiptSettings.staff': '服务人员姓名',
  'receiptSettings.tipBase': '小费比例按什么计算',
  'receiptSettings.tipBaseDesc': '付款时的 5%、10%、15% 选项',
  'receiptSettings.tipBase.service': '仅服务',
  'receiptSettings.tipBase.all': '全部',
  'parkedOrders.emptyHintJasa': '仍在服务中的顾客的订单保存在这里。',
};
