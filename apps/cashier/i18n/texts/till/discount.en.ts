import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './discount.id';

export const texts: SameKeys<typeof indonesian> = {
  'manualDiscount.overLimit.titleTpl': '{share} discount',
  'manualDiscount.overLimit.limitTpl': 'Above {pct}% takes a manager',
  'manualDiscount.overLimit.limitAll': 'A discount that you type takes a manager’s PIN',
  'manualDiscount.overLimit.blockedAll': 'You can only give the discounts and offers that are ready',
  'manualDiscount.overLimit.limitAllIncl': 'Every discount takes a manager’s PIN',
  'manualDiscount.overLimit.blockedTpl': 'You can give up to {pct}%. Ask a manager for more',
  'manualDiscount.overLimit.blockedAllIncl': 'Only a manager can give discounts',
  'discountLimit.panel': 'Discounts',
  'discountLimit.title': 'What cashiers may take off',
  'discountLimit.desc': 'Larger discounts take a manager’s PIN',
  'discountLimit.none': 'No limit',
  'discountLimit.all': 'Always PIN',
};
