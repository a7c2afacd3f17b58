/*
 * Chinese wording for a unit's cleaning state, with {time} as its end.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalCleaning.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.clean.untilTpl': '清洁至 {time}',
  'rental.clean.note': '上一批客人离开后还没清洁。',
};
