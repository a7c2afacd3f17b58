import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './uncertain.id';

export const texts: SameKeys<typeof indonesian> = {
  'sync.unsure.titleTpl': 'Changes that may not be recorded: {n}',
  'sync.unsure.bodyTpl': 'Open {places} and press “Check now”. Don’t repeat it.',
  'sync.unsure.memberTpl': 'member {name}',
  'sync.unsure.bookingTpl': 'booking {name}',
};
