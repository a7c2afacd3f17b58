/*
 * English wording for the change of hourly rate; {to} is the new one.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMember.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.do.guest.rateTpl': 'From now on {to} an hour, before {from}',
};
