import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMissed.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.missed.row': 'Write down missed play',
  'rental.missed.refusedTpl': 'Play since {time} isn’t written down yet. Do it now',
  'rental.missed.title': 'Missed play',
  'rental.missed.go': 'Write it down',
  'rental.missed.doneTpl': '{code} owes {amount} now.',
  'rental.missed.from': 'From',
  'rental.missed.to': 'To',
};
