/*
 * English wording that explains why a discount on playing time does not apply yet, or has nothing
 * to act on.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalDiscount.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.do.discount.missingTpl': '{time} missing',
  'rental.do.discount.fromTpl': 'Counts from {time}',
  'rental.do.discount.paidAhead': 'The time was paid ahead, so nothing is left to discount.',
};
