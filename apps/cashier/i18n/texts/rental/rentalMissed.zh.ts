/*
 * Chinese wording for recording finished play; its result text says that the amount is recorded
 * and still unpaid.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMissed.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.missed.row': '补记已结束的时段',
  'rental.missed.refusedTpl': '{time} 起的时段尚未记录，立即补记',
  'rental.missed.title': '已结束的时段',
  'rental.missed.go': '补记',
  'rental.missed.doneTpl': '{code} 已记录 {amount}，待付款。',
  'rental.missed.from': '开始',
  'rental.missed.to': '结束',
};
