/*
 * Chinese texts for startup, crashes, forced updates and the sending pill.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './shell.first.id';

/**
 * The A11y texts are full sentences because the short pill labels say too little on their own. A
 * placeholder can also stand under a key that doesn't end in Tpl, as in quarantinedA11y and
 * forceUpdate.body, so check the value itself.
 */
export const texts: SameKeys<typeof indonesian> = {
  'shell.starting': '正在准备收银台…',
  'shell.crashed.title': '出了点问题',
  'shell.crashed.body': '已保存的销售不会丢失。重新打开画面即可继续。',
  'shell.crashed.retry': '重新打开',

  'forceUpdate.title': '请先更新 Meradin',
  'forceUpdate.body': '版本 {current} 已停用，请安装 {version} 或更新的版本。',
  'forceUpdate.open': '打开应用商店',
  'forceUpdate.retry': '再检查一次',

  'sync.pill.quarantinedTpl': '{n} 条被拒',
  'sync.pill.quarantinedA11y': '服务器拒绝了 {n} 条数据，打开待发送列表',
  'sync.pill.serverDownPendingTpl': '服务器断开 · {n}',
  'sync.pill.serverDownA11yTpl': '服务器没有响应，{n} 条数据等待发送',
  'sync.pill.serverDown': '服务器断开',
  'sync.status.serverDown': '服务器没有响应',
  'sync.pill.offlinePendingTpl': '离线 · {n} 条待发',
  'sync.pill.offline': '离线',
  'sync.pill.syncingTpl': '{n} 条待发',
  'sync.pill.unsureTpl': '{n} 条未确认',
  'sync.pill.look': '查看',
  'syncPill.syncing': '发送中…',
  'syncPill.synced': '已发送',
  'syncPill.failed': '发送失败',
  'topbar.synced': '已同步',
};
