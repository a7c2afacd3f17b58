/*
 * Provides the Chinese wording for connecting a customer display to a till.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './displaySettings.id';

/**
 * The allTills text asks for two steps in order: disconnect first, then connect again from the
 * till beside the display, which ties it to that till.
 */
export const texts: SameKeys<typeof id> = {
  'settings.display.panel': '顾客显示屏',
  'settings.display.title': '顾客显示屏',
  'settings.display.desc': '客人可以看到旁边收银机的订单、总额和 QRIS 码。请用那台收银机连接。',
  'settings.display.code.body': '在该屏幕的浏览器中打开 {address}，然后输入此配对码。有效期至 {time}。',
  'settings.display.showCode': '显示配对码',
  'settings.display.openHere': '在本设备打开',
  'settings.display.deviceTpl': '显示屏 {nth}',
  'settings.display.allTills': '显示所有收银台的订单。请先断开，再从旁边的收银台重新连接。',
  'settings.display.connect.blocked': '浏览器拦截了新标签页。请允许后重试。',
  'settings.display.connect.offline': '没有网络。连接后请重试。',
  'settings.display.connect.noPermission': '您没有连接显示屏的权限，请找经理。',
  'settings.display.connect.failed': '配对码生成失败，请重试。',
};
