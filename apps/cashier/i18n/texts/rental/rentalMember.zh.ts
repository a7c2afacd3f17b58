/*
 * Chinese wording for a changed hourly rate; swapping {to} and {from} would reverse it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMember.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.do.guest.rateTpl': '从现在起每小时 {to}，之前是 {from}',
};
