import {
  rentalClockInRange,
  rentalClockMinute,
  rentalDayInMask,
  rentalDayNumber,
  rentalWeekday,
} from '../clock/rentalClock.ts';
import type { RentalKuotaLot, RentalPackageTerms, RentalSnapshot } from '../types.ts';

type ClockTerms = Pick<RentalSnapshot, 'utcOffsetMin' | 'dayCutoffMin'> & {
  rules: Pick<RentalSnapshot['rules'], 'midnightMode'>;
};

/** Whether an instant of a session lies on one of the days and within the clock range. */
export function inDayWindow(
  { utcOffsetMin, dayCutoffMin, rules }: ClockTerms,
  startedAt: number,
  at: number,
  days: number,
  startMin: number,
  endMin: number,
): boolean {
  const day =
    rules.midnightMode === 'start_day'
      ? rentalDayNumber(startedAt, utcOffsetMin, dayCutoffMin)
      : rentalDayNumber(at, utcOffsetMin, 0);
  return (
    rentalDayInMask(days, rentalWeekday(day)) &&
    rentalClockInRange(startMin, endMin, rentalClockMinute(at, utcOffsetMin))
  );
}

const EVERY_DAY = 127;

export function rentalKuotaLotInWindow(
  snapshot: ClockTerms,
  startedAt: number,
  at: number,
  lot: Pick<RentalKuotaLot, 'windowDays' | 'windowStartMin' | 'windowEndMin'>,
): boolean {
  const { windowDays, windowStartMin, windowEndMin } = lot;
  return inDayWindow(snapshot, startedAt, at, windowDays ?? EVERY_DAY, windowStartMin, windowEndMin);
}

/** Whether a package may be sold at an instant; without sales days it always may. */
export function rentalPackageOnSale(
  {
    salesDays,
    salesStartMin,
    salesEndMin,
  }: Pick<RentalPackageTerms, 'salesDays' | 'salesStartMin' | 'salesEndMin'>,
  snapshot: ClockTerms,
  at: number,
): boolean {
  return salesDays == null || inDayWindow(snapshot, at, at, salesDays, salesStartMin, salesEndMin);
}
