import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './partOfDebt.id';

export const texts: SameKeys<typeof indonesian> = {
  'members.part.ofTpl': '共 {owed}',
  'members.part.doneTpl': '共 {owed}，还欠 {rest}',
};
