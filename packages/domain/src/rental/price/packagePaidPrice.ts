import { mulDivFloor } from '../../money/mulDiv.ts';
import { rentalWindowAt } from '../clock/windowLookup.ts';
import { RentalPriceError, type RentalSnapshot } from '../types.ts';

/**
 * What a package costs that is sold at the price of some of its minutes: the rate at the start counts, before opening
 * that of the morning, as for time without a package.
 */
export function rentalPackagePaidPrice(
  snapshot: RentalSnapshot,
  startedAt: number,
  paidMinutes: number,
): number {
  const { fallback, pricePerHour } = rentalWindowAt(
    snapshot,
    snapshot.rules.midnightMode,
    startedAt,
    startedAt,
  );
  const isUnpriced = fallback && pricePerHour === 0;
  if (isUnpriced || pricePerHour < 0 || !(paidMinutes > 0))
    throw new RentalPriceError('rental_config_invalid');
  return mulDivFloor(pricePerHour, paidMinutes, 60);
}
