import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalBooking.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.booking.later': '预订稍后',
  'rental.booking.bookedTpl': '预订 {time}',
  'rental.booking.waitsTpl': '已到，{time} 开始',
  'rental.booking.waitTpl': '等到 {time}',
  'rental.booking.noShow': '未到',
  'rental.booking.others': '其他客人',
  'rental.booking.startedTpl': '{code} 已为 {name} 开始',
};
