/*
 * Says in Chinese how a settings page is saved, left or locked, and whether a setting covers the
 * outlet or one device.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './settings.id';

/**
 * {section} stands between Chinese characters without spaces, so the name put there runs straight
 * into the sentence.
 */
export const texts: SameKeys<typeof id> = {
  'settings.save.saving': '正在保存',
  'settings.status.saved': '已保存',
  'settings.status.queued': '等待网络',
  'settings.status.failed': '未保存',
  'settings.status.failedLaterTpl': '设置里最后的改动没有保存。{why}',
  'settings.status.tryAgain': '请重新打开再改一次。',
  'settings.title': '设置',
  'settings.unsaved.titleTpl': '保存对{section}的更改？',
  'settings.unsaved.body': '此页面上的更改尚未保存。',
  'settings.unsaved.discard': '放弃',
  'settings.unsaved.save': '保存',
  'settings.lock.right': '只能查看。如需更改，请找老板或经理。',
  'settings.scope.outletTpl': '{outlet} 的所有收银机',
  'settings.scope.device': '仅限本设备',
  'settings.lock.owner': '只能查看。如需更改，请找老板。',
};
