/*
 * English accessibility labels for lowering or raising a quantity by one.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './lineRow.id';

export const texts: SameKeys<typeof id> = {
  'lineRow.decreaseA11y': 'One fewer',
  'lineRow.increaseA11y': 'One more',
};
