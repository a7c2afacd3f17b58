import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './billFilters.id';

export const texts: SameKeys<typeof id> = {
  'activeTabs.filter.all': 'All',
  'activeTabs.filter.open': 'Still ordering',
  'activeTabs.filter.printed': 'Bill printed',
  'activeTabs.filter.long': 'Over 1 hour',
};
