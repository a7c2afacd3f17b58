import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './retail.id';

export const texts: SameKeys<typeof indonesian> = {
  'retail.nav.segRetail': '零售',
  'retail.nav.segWholesale': '批发',
  'retail.nav.segDelivery': '外送',
};
