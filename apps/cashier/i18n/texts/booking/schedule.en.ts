/*
 * English names of the two schedule tabs, bookings and classes.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './schedule.id';

export const texts: SameKeys<typeof indonesian> = {
  'kelas.tab.booking': 'Bookings',
  'kelas.tab.kelas': 'Classes',
};
