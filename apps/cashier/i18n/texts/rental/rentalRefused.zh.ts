import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalRefused.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.refused.aUnit': '某个台位',
  'rental.refused.changedTpl': '{code} 已在另一台收银机上更改，此处的更改无效。',
  'rental.refused.undoTpl': '{code} 继续计时：已超过可撤销的时间。',
  'rental.refused.shorterTpl': '{code} 的时间未缩短：该时间已过。',
  'rental.refused.unpaidTpl': '{code} 尚未关闭：仍有玩家未付款。',
  'rental.refused.playersTpl': '{code}：{n} 位玩家未记录，请重新添加。',
};
