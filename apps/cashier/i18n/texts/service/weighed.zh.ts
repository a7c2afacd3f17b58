import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './weighed.id';

export const texts: SameKeys<typeof id> = {
  'weighed.kgTpl': '{kg}公斤',
  'weighed.bagsTpl': '{n}袋：{parts} = {kg}公斤',
  'weighed.leastTpl': '按{kg}公斤计',
};
