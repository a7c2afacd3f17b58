import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalRefused.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.refused.aUnit': 'A unit',
  'rental.refused.changedTpl': '{code} was changed at another till. What you changed here doesn’t count.',
  'rental.refused.undoTpl': '{code} goes on: it was too late to undo the start.',
  'rental.refused.shorterTpl': '{code} keeps its time: the earlier end had passed already.',
  'rental.refused.unpaidTpl': '{code} is still open: some players haven’t paid.',
  'rental.refused.playersTpl':
    '{code}: {n} {n:player wasn’t|players weren’t} recorded. Add {n:the player|them} again.',
};
