import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stockRefusal.id';

export const texts: SameKeys<typeof id> = {
  'stock.refusal.fillCta': 'Correct stock',
  'stock.refusal.askToFill': 'ask a manager to correct the stock',
};
