/*
 * Chinese wording for resuming a stopped unit. {span} is a length of time, while {time} is the
 * moment of the stop.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPlayOn.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.playOn.titleTpl': '{code} 又开始用了？',
  'rental.playOn.stoppedTpl': '{time} 已停止。',
  'rental.playOn.fromNow': '从现在重新开始',
  'rental.playOn.fromNowTpl': '中间的 {span} 不收费',
  'rental.playOn.sinceTpl': '从 {time} 起一直在用',
  'rental.playOn.since': '其实没有停过',
  'rental.playOn.doneTpl': '{code} 继续计时',
};
