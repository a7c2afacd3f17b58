import { type RentalDayClock, rentalBusinessDay, rentalDayCutoffs } from '../clock/businessDay.ts';
import { rentalWeekday } from '../clock/rentalClock.ts';

const SECONDS_PER_DAY = 86_400;

/** Until when prepaid time can be played that is good for some days: the night of the last one counts whole. */
export function rentalKuotaExpiresAt(clock: RentalDayClock, soldAt: number, days: number): number {
  const { hours, dayCutoffMin, utcOffsetMin } = clock;
  return rentalKuotaEndOf(clock, rentalBusinessDay(hours, dayCutoffMin, soldAt, utcOffsetMin) + days);
}

/** When the night of a last day is over. */
export function rentalKuotaEndOf(clock: RentalDayClock, lastDay: number): number {
  const { hours, dayCutoffMin, utcOffsetMin } = clock;
  const next = lastDay + 1;
  const cutoffMin = rentalDayCutoffs(hours, dayCutoffMin)[rentalWeekday(next)] ?? dayCutoffMin;
  return next * SECONDS_PER_DAY + (cutoffMin - utcOffsetMin) * 60;
}

/** The new end of prepaid time that is good for some days more. `endsAt` is no part of its last day any more. */
export const rentalKuotaExtendTo = (clock: RentalDayClock, endsAt: number, days: number): number =>
  rentalKuotaExpiresAt(clock, endsAt - 1, days);

/** The last day on which it can be played, counted from 1970-01-01. */
export const rentalKuotaLastDay = (
  { hours, dayCutoffMin, utcOffsetMin }: RentalDayClock,
  expiresAt: number,
): number => rentalBusinessDay(hours, dayCutoffMin, expiresAt - 1, utcOffsetMin);
