/*
 * Chinese messages for a menu book that is empty, unreadable or won't open.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './menuBook.id';

export const texts: SameKeys<typeof id> = {
  'menuBook.empty': '还没有可展示的菜品，请先添加菜单。',
  'menuBook.unread': '暂时无法读取菜单，请检查网络后重试。',
  'menuBook.failed': '暂时打不开，请重试。',
};
