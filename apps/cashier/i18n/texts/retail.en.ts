import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './retail.id';

export const texts: SameKeys<typeof indonesian> = {
  'retail.nav.segRetail': 'Retail',
  'retail.nav.segWholesale': 'Wholesale',
  'retail.nav.segDelivery': 'Delivery',
};
