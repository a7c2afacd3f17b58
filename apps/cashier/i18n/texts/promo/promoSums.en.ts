import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './promoSums.id';

export const texts: SameKeys<typeof indonesian> = {
  'promo.line.freeTpl': '{n} free · {name}',
  'promo.sums.taxWithinTpl': 'Includes {tax}',
};
