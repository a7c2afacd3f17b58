import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import type { RentalKuotaProduct } from '../config.ts';

/** What hours are worth that somebody had on paper before, by what a whole package of them costs. */
export const kuotaOpeningValue = (
  { price, minutes }: Pick<RentalKuotaProduct, 'price' | 'minutes'>,
  openingMinutes: number,
): MoneyMinor => (minutes > 0 ? mulDivHalfUp(price, openingMinutes, minutes) : 0);
