/*
 * Chinese wording for a rental's lines, including the question whether someone plays at a unit or
 * only pays.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalLine.id';

/**
 * The two answers repeat the verb of the question, so they stay clear when read on a button alone.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.line.leftTpl': '剩余 {time}',
  'rental.line.overTpl': '超时 {time}',
  'rental.line.time': '时间',
  'rental.line.discountTpl': '{code} 的时间折扣',
  'rental.line.risesTpl': '{time} 起费用增加',
  'rental.line.stoppedTpl': '{time} 已停止',
  'rental.line.playOn': '继续使用',
  'rental.line.playsTpl': '{name} 也在 {code} 玩吗？',
  'rental.line.plays': '是，在玩',
  'rental.line.onlyPays': '不，只付款',
  'rental.line.yesterdayTpl': '昨天 {time}',
  'rental.line.minimumTpl': '{time}，最少 {minimum}',
  'rental.line.offTpl': '优惠 {amount}',
};
