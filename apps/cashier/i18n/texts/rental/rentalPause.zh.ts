/*
 * Chinese wording for the pause reasons and for restarting the clock on the ticked units only.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPause.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.do.pause.reason.keluar': '暂时外出',
  'rental.do.pause.reason.sholat': '礼拜',
  'rental.resume.title': '继续计时',
  'rental.resume.sub': '勾选的台位重新开始计时。',
  'rental.resume.toastTpl': '{n} 个台位继续计时',
};
