import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './papers.id';

export const texts: SameKeys<typeof id> = {
  'preorderNota.ordered': '预订于',
  'preorderNota.mates': '同时预订',
  'preorderNota.print': '打印预订单',
};
