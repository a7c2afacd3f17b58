import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './uncertain.id';

export const texts: SameKeys<typeof indonesian> = {
  'sync.unsure.titleTpl': '{n} 项更改不确定是否已记录',
  'sync.unsure.bodyTpl': '打开{places}，点“核实”。不要重复操作。',
  'sync.unsure.memberTpl': '会员 {name}',
  'sync.unsure.bookingTpl': '预订 {name}',
};
