import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.windowTooLarge': 'That date range is too long. Choose a shorter one.',
};
