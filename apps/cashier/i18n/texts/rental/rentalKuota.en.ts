/*
 * English wording for setting up bundles of prepaid hours: name, price, contents, how long they
 * last and the hours in which they may be used.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalKuota.id';

/**
 * The days text carries both a singular and a plural after {n:, split by a bar: 1 gives “Good for
 * 1 day”, 30 gives “Good for 30 days”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.kuota.title': 'Prepaid hours',
  'rental.kuota.sub': 'Members buy them at once and play whenever they like.',
  'rental.kuota.add': 'Prepaid hours',
  'rental.kuota.new': 'New prepaid hours',
  'rental.kuota.name': 'Name, such as 10 hours of billiards',
  'rental.kuota.nameTaken': 'This name is taken.',
  'rental.kuota.price': 'Price',
  'rental.kuota.minutes': 'Contains',
  'rental.kuota.days': 'Good for {n} {n:day|days}',
  'rental.kuota.forever': 'Never expires',
  'rental.kuota.limited': 'Only for certain hours',
  'rental.kuota.whole': 'Only when all of the play is within them',
  'rental.kuota.wholeDesc': 'Otherwise the time outside is paid as usual',
  'rental.kuota.remove': 'Stop selling',
  'rental.kuota.kept': 'Members keep the hours that they have bought.',
};
