import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.codeConflict': 'Another table already has this code.',
  'error.code.tableOccupied': 'This table still has an open bill.',
  'error.code.tableUnknown': 'That table isn’t at this outlet.',
};
