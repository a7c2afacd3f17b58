import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPrepaid.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.prepaid.title': '预付时长',
  'rental.prepaid.buy': '购买时长',
  'rental.prepaid.sell': '出售预付时长',
  'rental.prepaid.none': '没有剩余时长。',
  'rental.prepaid.untilTpl': '有效期至 {day}',
  'rental.prepaid.leftTpl': '剩余 {time}',
  'rental.prepaid.use': '使用预付时长',
  'rental.prepaid.offline': '联网后才能出售预付时长。',
  'rental.prepaid.status.used': '已用完',
  'rental.prepaid.status.expired': '已过期',
  'rental.prepaid.status.reversed': '已退款',
  'rental.prepaid.doneTpl': '{name} 的{pack}，永久有效。',
  'rental.prepaid.doneUntilTpl': '{name} 的{pack}，有效期至 {day}。',
  'rental.prepaid.next': '完成',
};
