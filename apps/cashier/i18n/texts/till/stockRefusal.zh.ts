import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stockRefusal.id';

export const texts: SameKeys<typeof id> = {
  'stock.refusal.fillCta': '更正库存',
  'stock.refusal.askToFill': '请经理更正库存',
};
