/*
 * English wording for recording play after it has ended, from the entry point through the start
 * and end times to the amount then owed.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMissed.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.missed.row': 'Record play that has ended',
  'rental.missed.refusedTpl': 'Play since {time} isn’t recorded yet. Do it now',
  'rental.missed.title': 'Play that has ended',
  'rental.missed.go': 'Record',
  'rental.missed.doneTpl': '{code} owes {amount} now.',
  'rental.missed.from': 'From',
  'rental.missed.to': 'To',
};
