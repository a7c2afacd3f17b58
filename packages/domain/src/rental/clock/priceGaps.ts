import type { RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';
import { rentalDayCutoffs } from './businessDay.ts';
import { isRegular } from './priceWindow.ts';
import { clockRangeLength, MINUTES_PER_DAY, rentalClockInRange, rentalDayInMask } from './rentalClock.ts';

/** A stretch of open time, of a weekday from 1 for Monday to 7, that no price window covers. */
export interface RentalPriceGap {
  weekday: number;
  fromMin: number;
  toMin: number;
}

const MINUTES_PER_WEEK = 7 * MINUTES_PER_DAY;

/**
 * For each weekday's prices, Monday first, the minutes of the day they must cover. The hours after midnight
 * belong to the evening before them: Friday's prices run until Friday's closing time on Saturday morning.
 */
export function rentalRequiredCoverage(
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
): boolean[][] {
  const cutoffs = rentalDayCutoffs(hours, dayCutoffMin);
  const required = Array.from({ length: 7 }, () => Array<boolean>(MINUTES_PER_DAY).fill(false));
  for (const { weekday, minute } of openMinutes(hours)) {
    const prices = required[pricingWeekday(weekday, minute, cutoffs)];
    if (prices) prices[minute] = true;
  }
  return required;
}

/**
 * The open time without a price, by the calendar. A window that marks its hours as closed leaves no gap:
 * the owner has decided about them. Holiday windows don't count, as most weeks have no holiday.
 */
export function rentalPriceGaps(
  windows: readonly RentalPriceWindow[],
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  midnightMode = 'start_day',
): RentalPriceGap[] {
  const cutoffs = rentalDayCutoffs(hours, dayCutoffMin);
  const regular = windows.filter(isRegular);
  const gaps: RentalPriceGap[] = [];
  for (const { weekday, minute } of openMinutes(hours)) {
    const prices = midnightMode === 'start_day' ? pricingWeekday(weekday, minute, cutoffs) : weekday;
    const covered = regular.some(
      ({ days, start_min, end_min }) =>
        rentalDayInMask(days, prices) && rentalClockInRange(start_min, end_min, minute),
    );
    if (covered) continue;
    const last = gaps.at(-1);
    if (last?.weekday === weekday + 1 && last.toMin === minute) last.toMin += 1;
    else gaps.push({ weekday: weekday + 1, fromMin: minute, toMin: minute + 1 });
  }
  return gaps;
}

/** The calendar minutes of a week in which the outlet is open, in order. */
function openMinutes(hours: readonly RentalOutletHours[]): { weekday: number; minute: number }[] {
  const open = Array<boolean>(MINUTES_PER_WEEK).fill(false);
  for (const { weekday, open_min, close_min, closed } of hours) {
    if (closed) continue;
    const from = (weekday - 1) * MINUTES_PER_DAY + open_min;
    const to = from + clockRangeLength(open_min, close_min);
    for (let minute = from; minute < to; minute++) open[minute % MINUTES_PER_WEEK] = true;
  }
  return open.flatMap((isOpen, minute) =>
    isOpen ? [{ weekday: Math.floor(minute / MINUTES_PER_DAY), minute: minute % MINUTES_PER_DAY }] : [],
  );
}

function pricingWeekday(weekday: number, minute: number, cutoffs: readonly number[]): number {
  return minute < (cutoffs[weekday] ?? 0) ? (weekday + 6) % 7 : weekday;
}
