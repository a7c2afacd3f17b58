/*
 * Supplies the English wording for how a service is priced, whether somebody performs it, what
 * tips are a percentage of and where unfinished orders wait.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './work.id';

/**
 * As worded, with a least of 3 kg, two bags of 2 kg count as 4 kg by the whole order but as 6 kg
 * by each bag.
 */
export const texts: SameKeys<typeof id> = {
  'work.basis': 'Priced',
  'work.perService': 'By the service',
  'work.perKg': 'By the kilogram',
  'work.least': 'At least',
  'work.leastHint': 'Lighter ones count as this much.',
  'work.leastOfOrder': 'The whole order',
  'work.leastOfBag': 'Each bag',
  'work.isMinimum': 'Lowest price',
  'work.isMinimumHint': 'The till may ask for more',
  'work.hasStaff': 'Somebody does it',
  'work.hasStaffHint': 'Off for extra charges, such as coming to the customer',
  'receiptSettings.staff': 'Who served',
  'receiptSettings.tipBase': 'Tips are a percentage of',
  'receiptSettings.tipBaseDesc': 'The choices of 5%, 10% and 15% when paying',
  'receiptSettings.tipBase.service': 'Services only',
  'receiptSettings.tipBase.all': 'Everything',
  'parkedOrders.emptyHintJasa': 'Orders of customers who are still being served are kept here.',
};
