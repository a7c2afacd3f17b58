/*
 * Explains in Chinese what happens when a till tablet becomes a kitchen display, and what stands
 * in the way when it is refused.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchenEntry.id';

/**
 * No spaces surround {outlet}, as the name runs straight into the sentence. 'fact.exit' quotes 退出,
 * the wording of 'kitchenMode.leave' in kitchenMode.zh.ts, so the two must change together.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchenEntry.chip': '用作厨房显示屏',
  'kitchenEntry.row': '这台平板',
  'kitchenEntry.rowDesc': '从收银台转到厨房，无需配对码',
  'kitchenEntry.title': '把这台平板用作厨房显示屏？',
  'kitchenEntry.confirm': '用作厨房显示屏',
  'kitchenEntry.closeShift': '关班',
  'kitchenEntry.pinHint': '经理或老板的 PIN',
  'kitchenEntry.fact.board': '这台平板将显示{outlet}的订单，不能再收银。',
  'kitchenEntry.fact.kds': '{outlet}的收银台能看到哪些菜已做好。',
  'kitchenEntry.fact.joined': '班次在另一台收银机上继续。',
  'kitchenEntry.fact.exit': '要换回来：打开显示屏菜单，选择“退出”，然后重新登录。',
  'kitchenEntry.refusal.shift_open': '这台平板的班次还没结束。请先关班，清点现金。',
  'kitchenEntry.refusal.shift_unknown': '服务器没有响应，无法确认班次是否已结束。请重试。',
  'kitchenEntry.refusal.quarantine_pending': '有记录被服务器拒绝。请先在“待发送数据”中处理。',
  'kitchenEntry.refusal.unfinished_carts': '这台平板上还有未完成的订单。请先发送或删除。',
  'kitchenEntry.refusal.booking_pending': '有预订可能还没保存。请先处理。',
  'kitchenEntry.refusal.kds_enable_failed': '无法为此门店开启厨房显示屏。请重试。',
  'kitchenEntry.refusal.mint_failed': '这台平板无法连接到厨房。请重试。',
  'kitchenEntry.refusal.signout_failed': '这台平板无法退出收银，仍是收银机。请重试。',
};
