import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './promoSums.id';

export const texts: SameKeys<typeof indonesian> = {
  'promo.replacedOfferTpl': '{name} takes the place of {other}',
  'promo.countTpl': '{n} {n:offer|offers}',
  'promoEditor.others': 'With other offers',
  'promoEditor.othersHint': 'An order has at most one offer on its total, and one for each item',
  'promoEditor.combines': 'Can be combined',
  'promoEditor.alone': 'Only by itself',
  'promo.sum.alone': 'Not combined',
  'error.code.promotionNotNow': 'This offer doesn’t apply to this playing time.',
  'error.code.promotionNotNow.cap_total_exhausted':
    'This offer has been given as often as it may be, also to guests who still play.',
  'error.code.promotionNotNow.cap_per_customer_exhausted': 'This member has had this offer.',
};
