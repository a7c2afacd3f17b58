import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './rules.id';

export const texts: SameKeys<typeof id> = {
  'rules.loadFailed': '暂时无法读取设置。',
  'rules.search': '搜索',
};
