import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './promoSums.id';

export const texts: SameKeys<typeof indonesian> = {
  'promo.line.freeTpl': '{n} 份免费 · {name}',
  'promo.sums.taxWithinTpl': '含{tax}',
};
