import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './changes.id';

export const texts: SameKeys<typeof id> = {
  'preorderDate.title': 'Change the ready date',
  'preorderDate.save': 'Ready {day}',
  'preorderDate.done': '{nota} will be ready {day}',
};
