import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './billFilters.id';

export const texts: SameKeys<typeof id> = {
  'activeTabs.filter.all': '全部',
  'activeTabs.filter.open': '还在点餐',
  'activeTabs.filter.printed': '已打印账单',
  'activeTabs.filter.long': '超过 1 小时',
};
