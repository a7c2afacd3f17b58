/*
 * Covers both ends of a kitchen display in Chinese: leaving or losing it on the device, and
 * managing connected displays in the till's settings.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kitchenMode.id';

/**
 * 'codeHintTpl' quotes 用作厨房显示屏, the wording of 'kitchenMode.open' in kitchenMode.first.zh.ts, so
 * reword them together. {time} ends the code's validity and {nth} numbers a display.
 */
export const texts: SameKeys<typeof id> = {
  'kitchenMode.title': '厨房',
  'kitchenMode.leave': '退出',
  'kitchenMode.leaveTitle': '退出厨房显示屏？',
  'kitchenMode.leaveBody': '此设备需要新配对码才能再次成为厨房显示屏。',
  'kitchenMode.unpaired.title': '此显示屏已断开',
  'kitchenMode.unpaired.body': '请在“设置”的“厨房显示屏”中获取新配对码。',
  'kitchenMode.unpaired.action': '重新连接',
  'kdsSettings.panel': '厨房显示屏',
  'kdsSettings.title': '厨房显示屏',
  'kdsSettings.desc': '订单显示在屏幕上，无需纸张',
  'kdsSettings.uses': '使用厨房显示屏',
  'kdsSettings.usesDesc': '厨房标记已完成的菜品，收银台可以看到',
  'toast.kdsEnabled': '厨房已启用屏幕',
  'toast.kdsDisabled': '厨房已停用屏幕',
  'toast.kdsUndo': '撤销',
  'kdsSettings.deviceTpl': '显示屏 {nth}',
  'kdsSettings.remove': '断开',
  'kdsSettings.removeTitle': '断开这台厨房屏？',
  'kdsSettings.removeBody': '断开后不再显示订单，要用新代码重新连接。',
  'kdsSettings.removeSure': '断开',
  'kdsSettings.none': '还没有连接显示屏。连接一台，厨房才能看到订单。',
  'kdsSettings.connect': '连接显示屏',
  'kdsSettings.newCode': '新配对码',
  'kdsSettings.codeHintTpl':
    '在厨房设备上：打开 Meradin，选择“用作厨房显示屏”，然后输入此配对码。有效期至 {time}。',
};
