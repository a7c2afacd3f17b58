import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './changes.id';

export const texts: SameKeys<typeof id> = {
  'preorderDate.title': '更改到货日期',
  'preorderDate.save': '{day} 到货',
  'preorderDate.done': '{nota} 将于 {day} 到货',
};
