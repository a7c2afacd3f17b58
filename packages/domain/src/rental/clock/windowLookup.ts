import type { RentalSnapshot, RentalTermsWindow, RentalWindowHit } from '../types.ts';
import {
  clockRangeLength,
  rentalClockInRange,
  rentalClockMinute,
  rentalDayInMask,
  rentalDayNumber,
  rentalISODate,
  rentalWeekday,
} from './rentalClock.ts';

type LookupSnapshot = Pick<RentalSnapshot, 'utcOffsetMin' | 'dayCutoffMin' | 'windows' | 'holidays'>;

/** Finds the price in force at any instant of a session. Make it once, ask it for every minute. */
export function rentalWindowLookup(
  snapshot: LookupSnapshot,
  midnightMode: string,
  startedAt: number,
): (at: number) => RentalWindowHit {
  const { utcOffsetMin, dayCutoffMin } = snapshot;
  const startDay = rentalDayNumber(startedAt, utcOffsetMin, dayCutoffMin);
  const byDay = new Map<number, RentalTermsWindow[]>();

  return (at) => {
    const day = midnightMode === 'start_day' ? startDay : rentalDayNumber(at, utcOffsetMin, 0);
    const ofDay = byDay.get(day) ?? windowsOfDay(snapshot, day);
    byDay.set(day, ofDay);
    const minute = rentalClockMinute(at, utcOffsetMin);
    const owner = ofDay.find(({ startMin, endMin }) => rentalClockInRange(startMin, endMin, minute));
    return owner?.kind === 'price' ? hitOf(owner, false) : standIn(ofDay, snapshot.windows, minute);
  };
}

export function rentalWindowAt(
  snapshot: LookupSnapshot,
  midnightMode: string,
  startedAt: number,
  at: number,
): RentalWindowHit {
  return rentalWindowLookup(snapshot, midnightMode, startedAt)(at);
}

/** The windows of a day, the first to hold a minute wins: hours a holiday leaves open follow the weekday. */
function windowsOfDay({ windows, holidays }: LookupSnapshot, day: number): RentalTermsWindow[] {
  const weekday = rentalWeekday(day);
  const holiday = holidays.includes(rentalISODate(day));
  const eve = holidays.includes(rentalISODate(day + 1));
  return [
    ...windows.filter((window) => holiday && window.isHoliday),
    ...windows.filter((window) => eve && window.isHolidayEve),
    ...windows.filter((window) => isRegular(window) && rentalDayInMask(window.days, weekday)),
  ];
}

/**
 * Play before opening or past closing still costs something: the price of the window nearest on the clock,
 * so a late night keeps its evening price and an early guest pays that of the morning.
 */
function standIn(
  ofDay: readonly RentalTermsWindow[],
  all: readonly RentalTermsWindow[],
  minute: number,
): RentalWindowHit {
  const priced = [ofDay, all.filter(isRegular), all]
    .map((windows) => windows.filter(({ kind }) => kind === 'price'))
    .find((windows) => windows.length > 0);
  if (!priced) return { windowName: '', pricePerHour: 0, memberPricePerHour: null, fallback: true };
  const nearest = priced.reduce((best, window) =>
    minutesAway(window, minute) < minutesAway(best, minute) ? window : best,
  );
  return hitOf(nearest, true);
}

function minutesAway({ startMin, endMin }: RentalTermsWindow, minute: number): number {
  if (rentalClockInRange(startMin, endMin, minute)) return 0;
  return Math.min(clockRangeLength(endMin - 1, minute), clockRangeLength(minute, startMin));
}

function isRegular({ isHoliday, isHolidayEve }: RentalTermsWindow): boolean {
  return !isHoliday && !isHolidayEve;
}

function hitOf(window: RentalTermsWindow, fallback: boolean): RentalWindowHit {
  const { name, pricePerHour, memberPricePerHour } = window;
  return { windowName: name, pricePerHour, memberPricePerHour, fallback };
}
