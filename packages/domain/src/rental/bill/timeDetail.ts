import type { RentalPriceResult } from '../types.ts';

/** How played time came to its price, for whoever asks about the line on the bill. */
export const rentalTimeDetail = (price: RentalPriceResult, startedAt: number, stoppedAt: number) => ({
  billedMinutes: price.billedMinutes + price.packageMinutesCovered,
  playedMinutes: Math.ceil(price.activeSeconds / 60),
  /** Of the billed ones: paid ahead. */
  prepaidMinutes: price.kuotaUsed.reduce((sum, { minutes }) => sum + minutes, 0),
  /** Of the billed ones: within a package, which has one price. */
  ...(price.packageMinutesCovered > 0 && { packageMinutes: price.packageMinutesCovered }),
  startedAt,
  stoppedAt,
});
