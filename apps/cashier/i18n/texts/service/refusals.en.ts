import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.staffNotWorking': 'This person isn’t working at that time.',
  'error.code.queueNumberStartInvalid': 'The first queue number has to be from 1 to 9000.',
  'error.code.staffIsOwner': 'The owner always stays on the list. Switch off “Serves customers” instead.',
  'error.code.staffAccountTaken': '{name} already uses that account.',
};
