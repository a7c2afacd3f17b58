/*
 * English texts for orders that come in through a delivery app: where the order is from, its
 * number, its total in the app, and a payment step that records money without taking it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './platforms.id';

/**
 * The hint explains the discount: a till total of 50,000 and an app total of 45,000 leave 5,000 as
 * discount.
 */
export const texts: SameKeys<typeof id> = {
  'ojol.from': 'Order from',
  'ojol.direct': 'Direct',
  'ojol.number': 'Order no.',
  'ojol.appTotal': 'Total in the app',
  'ojol.appTotalHint': 'Fill it in when it’s less than the till’s total. The difference becomes a discount.',
  'ojol.pay.title': '{platform} order',
  'ojol.pay.sub': 'The customer has paid in the app.',
  'ojol.pay.note': 'No money is taken at the till. {platform} transfers it to your account.',
  'ojol.pay.cta': 'Record {amount} from {platform}',
  'ojol.toast.back': 'The {platform} order is done.',
};
