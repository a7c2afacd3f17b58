/*
 * Gives elapsed time in Chinese, with the same four steps as the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './timeAgo.id';

/**
 * {n} is a placeholder name, so it stays untranslated and unchanged.
 */
export const texts: SameKeys<typeof id> = {
  'catalogItemEditor.history.justNow': '刚刚',
  'catalogItemEditor.history.minutesAgo': '{n} 分钟前',
  'catalogItemEditor.history.hoursAgo': '{n} 小时前',
  'catalogItemEditor.history.daysAgo': '{n} 天前',
};
