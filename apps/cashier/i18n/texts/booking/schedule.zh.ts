/*
 * Chinese names of the schedule tabs for bookings and classes.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './schedule.id';

export const texts: SameKeys<typeof indonesian> = {
  'kelas.tab.booking': '预约',
  'kelas.tab.kelas': '课程',
};
