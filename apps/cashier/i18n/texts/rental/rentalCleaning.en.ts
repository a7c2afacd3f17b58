/*
 * English wording for a unit that is being cleaned or still waits for it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalCleaning.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.clean.untilTpl': 'Being cleaned until {time}',
  'rental.clean.note': 'Not cleaned since the last guests.',
};
