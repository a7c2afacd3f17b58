import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './notices.id';

/**
 * Chinese wording for the folded notices; {n} counts those still hidden.
 */
export const texts: SameKeys<typeof id> = {
  'notices.moreTpl': '还有 {n} 条提醒',
  'notices.fewer': '只显示一条',
};
