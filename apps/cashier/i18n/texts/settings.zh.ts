/*
 * Chinese save states for settings.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './settings.id';

/**
 * queued means waiting for the network, which isn't a failure.
 */
export const texts: SameKeys<typeof id> = {
  'settings.save.saving': '正在保存',
  'settings.status.saved': '已保存',
  'settings.status.queued': '等待网络',
  'settings.status.failed': '未保存',
};
