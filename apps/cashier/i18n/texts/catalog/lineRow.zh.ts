/*
 * Chinese accessibility labels for taking one off or adding one.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './lineRow.id';

export const texts: SameKeys<typeof id> = {
  'lineRow.decreaseA11y': '减一',
  'lineRow.increaseA11y': '加一',
};
