/*
 * Chinese wording for adding or cutting time and for stopping the clock with payment left for
 * later.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMoreTime.id';

/**
 * againTpl sets {name} directly against the text, as Chinese needs no space there.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.more.undoStopped': '已经停止计时，无需撤销',
  'rental.more.againTpl': '再买一份{name}',
  'rental.more.notSoldTpl': '{time}的时段不出售',
  'rental.more.addTpl': '加到 {time}',
  'rental.more.cutTpl': '{time} 结束',
  'rental.more.takeBackTpl': '撤销加时 {time}',
  'rental.more.other': '其他分钟数',
  'rental.later.stop': '停止计时，稍后付款',
  'rental.later.unitTpl': '{code}：停止计时，稍后付款',
  'rental.later.toastTpl': '{code} 已于 {time} 停止计时，账单未结',
};
