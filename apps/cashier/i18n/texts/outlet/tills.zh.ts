/*
 * Explains in Chinese how a till locks itself and what happens to a device and its unsent sales
 * when it is removed.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './tills.id';

/**
 * Chinese needs no plural, so {n} stands before one fixed form. removeUnknown says that the number
 * of unsent sales isn't clear, which is a different message from having none.
 */
export const texts: SameKeys<typeof id> = {
  'tills.panel': '收银设备',
  'settings.sub.tills': '自动锁定与丢失的设备',
  'tills.autoLock': '自动锁定本设备',
  'tills.autoLockOn': '30 分钟无人操作后，收银台会再次要求输入 PIN。',
  'tills.autoLockOff': '收银台一直开着，谁拿到都能用。',
  'tills.title': '已连接的设备',
  'tills.desc': '平板丢了或卖掉了？在这里移除，别人就无法用它收银。',
  'tills.tablet': '平板',
  'tills.phone': '手机',
  'tills.browser': '浏览器',
  'tills.here': '本设备',
  'tills.seenTpl': '最近使用：{when}',
  'tills.remove': '移除',
  'tills.removeTitle': '移除这台设备？',
  'tills.removeNow': '它会立即锁定；如果离线，一联网就锁定。',
  'tills.removeSales': '尚未发送的销售仍保存在那台设备上，再次使用时会自动发送。',
  'tills.removeBack': '要再次使用，请在那台设备上用邮箱或手机号和密码登录。',
  'tills.versionTpl': '版本 {version}',
  'tills.unsentTpl': '{n} 条未发送',
  'tills.removeUnsentTpl': '有 {n} 笔销售只保存在该设备上。请先联网发送。',
  'tills.outdated': '请先更新这些收银机',
  'tills.outdatedDesc': '它们的程序还不支持此功能。请更新，或移除不再使用的设备。',
  'tills.removeUnknown': '尚不清楚该设备是否还有未发送的销售。',
  'tills.removeAgree': '我明白，仍要移除',
};
