import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './rules.id';

export const texts: SameKeys<typeof id> = {
  'rules.loadFailed': '暂时无法读取设置。',
  'rules.search': '搜索',
  'rules.minutes': '分钟',
  'rules.days': '天',
  'rules.daysBefore': '天前',
  'rules.daysAfter': '天后',
  'rules.never': '不提醒',
};
