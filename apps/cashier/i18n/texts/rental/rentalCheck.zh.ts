/*
 * Chinese wording for the long-play check, the reasons for correcting a time, and resending a fine
 * after the server stayed silent.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalCheck.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.long.notice': '时间很长了，还有人在吗？',
  'rental.long.check': '现在核查',
  'rental.do.correct.notThen': '不可能是这个时间',
  'rental.do.correct.why': '原因',
  'rental.do.correct.late': '记录晚了',
  'rental.do.correct.early': '记录早了',
  'rental.do.correct.agreed': '已答应客人',
  'rental.do.correct.wrong': '误按',
  'rental.do.fine.again': '服务器尚未回应。请重新发送，不会重复收取。',
};
