/*
 * Chinese warnings about unsent data, PIN lock messages and role names.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './session.first.id';

/**
 * Bookings have a sentence and a count of their own: 3 records and 2 bookings are announced as two
 * losses, not as 5. waitTpl counts minutes, while daily lasts until tomorrow.
 */
export const texts: SameKeys<typeof id> = {
  'signOutGuard.loginTitle': '还有内容未发送',
  'signOutGuard.loginTitleTpl': '{n} 条记录未发送',
  'signOutGuard.loginBody':
    '此设备还保存着上一个账号的 {n} 条记录（例如销售），尚未送达服务器。继续登录会将它们删除。',
  'signOutGuard.loginBookings': '离线创建的 {n} 个预订也会被删除。',
  'signOutGuard.loginDiscard': '删除并登录',
  'signOutGuard.loginDiscardTpl': '删除 {n} 条记录并登录',
  'signOutGuard.loginCancel': '取消，保留记录',
  'signOutGuard.keepQueue': '保留在此设备上',
  'pinLock.daily': '错误次数过多，PIN 已锁定至明天。',
  'pinLock.waitTpl': '错误次数过多，请在 {min} 分钟后重试。',
  'staffRole.pemilik': '老板',
  'staffRole.manajer': '经理',
  'staffRole.kasir': '收银员',
  'staffRole.pelayan': '服务员',
  'staffRole.dapur': '厨房',
  'staffRole.barista': '咖啡师',
  'staffRole.belumDiatur': '未设置角色',
  'role.akunting': '会计',
};
