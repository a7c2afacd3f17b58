import type { MoneyMinor } from '../../money/amounts.ts';
import type { RentalKuotaProduct } from '../config.ts';

/** What hours are worth that somebody had on paper before, by what a whole package of them costs. */
export function kuotaOpeningValue(
  { price, minutes }: Pick<RentalKuotaProduct, 'price' | 'minutes'>,
  openingMinutes: number,
): MoneyMinor {
  if (minutes <= 0 || openingMinutes <= 0) return 0;
  return Math.floor((price * openingMinutes * 2 + minutes) / (2 * minutes));
}
