/*
 * Gives the Chinese wording of the user and profile menus, with its keys checked against the
 * Indonesian table.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './account.id';

/**
 * `{time}` can open the sentence here, since placeholders are matched by name and not by position.
 */
export const texts: SameKeys<typeof id> = {
  'userMenu.lockPos': '换人收银',
  'userMenu.attendance': '考勤',
  'userMenu.till': '钱箱现金',
  'userMenu.closeDrawer': '清点钱箱',
  'userMenu.closeShift': '交班',
  'userMenu.zHistory': '班次报表',
  'userMenu.showMenu': '给客人看菜单',
  'userMenu.modeMeja': '桌边模式',
  'userMenu.language': '语言',
  'userMenu.printer': '打印机',
  'userMenu.help': '联系客服',
  'userMenu.signOut': '退出账号',
  'userMenu.shiftSinceTpl': '{time} 开班 · 已 {h} 小时 {m} 分钟',
  'userMenu.shiftSinceMinTpl': '{time} 开班 · 已 {m} 分钟',
  'userMenu.offlineDebug': '模拟离线',
  'profileMenu.group.shift': '班次',
  'profileMenu.group.device': '本设备',
  'profileMenu.group.debug': '开发',
};
