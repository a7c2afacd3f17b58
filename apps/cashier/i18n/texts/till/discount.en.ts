import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './discount.id';

export const texts: SameKeys<typeof indonesian> = {
  'manualDiscount.overLimit.titleTpl': '{share} discount',
  'manualDiscount.overLimit.limitTpl': 'Above {pct}% needs a manager',
  'manualDiscount.overLimit.limitAll': 'A discount that you type needs a manager’s PIN',
  'manualDiscount.overLimit.blockedAll': 'You can only give discounts and offers that are set up already',
  'manualDiscount.overLimit.limitAllIncl': 'Every discount needs a manager’s PIN',
  'manualDiscount.overLimit.blockedTpl': 'You can give up to {pct}%. Ask a manager for more',
  'manualDiscount.overLimit.blockedAllIncl': 'Only a manager can give discounts',
  'discountLimit.panel': 'Discounts',
  'discountLimit.title': 'Discount limit for cashiers',
  'discountLimit.desc': 'Larger discounts need a manager’s PIN',
  'discountLimit.none': 'No limit',
  'discountLimit.all': 'Always PIN',
};
