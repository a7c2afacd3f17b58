import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './notices.id';

/**
 * English wording for unfolding notices; with one of four showing, {n} is 3.
 */
export const texts: SameKeys<typeof id> = {
  'notices.moreTpl': '{n} more to look at',
  'notices.fewer': 'Show only one',
};
