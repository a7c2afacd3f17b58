import type { RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';
import { rentalDayCutoffs } from './businessDay.ts';
import { holdsMinute, runsOf } from './priceRow.ts';
import { isPriced, isRegular } from './priceWindow.ts';
import { clockRangeLength, MINUTES_PER_DAY, rentalDayInMask } from './rentalClock.ts';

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
  return coverageOf(hours, dayCutoffMin, 'start_day');
}

function coverageOf(
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  midnightMode: string,
): boolean[][] {
  const required = Array.from({ length: 7 }, () => Array<boolean>(MINUTES_PER_DAY).fill(false));
  for (const { prices, minute } of openMinutes(hours, dayCutoffMin, midnightMode)) {
    const ofDay = required[prices];
    if (ofDay) ofDay[minute] = true;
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
  // Settings ask for all classes at each edit, and only one of them has changed since.
  const times = windows.map((window) => [
    ...[window.days, window.start_min, window.end_min],
    isRegular(window),
  ]);
  const key = JSON.stringify([times, hours, dayCutoffMin, midnightMode]);
  const known = answered.get(key) ?? findGaps(windows, hours, dayCutoffMin, midnightMode);
  if (answered.size >= MOST_ANSWERS) answered.clear();
  answered.set(key, known);
  return known.map((gap) => ({ ...gap }));
}

const MOST_ANSWERS = 200;
const answered = new Map<string, RentalPriceGap[]>();

function findGaps(
  windows: readonly RentalPriceWindow[],
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  midnightMode: string,
): RentalPriceGap[] {
  const regular = windows.filter(isRegular);
  const gaps: RentalPriceGap[] = [];
  for (const { weekday, minute, prices } of openMinutes(hours, dayCutoffMin, midnightMode)) {
    if (regular.some((window) => rentalDayInMask(window.days, prices) && holdsMinute(window, minute)))
      continue;
    const last = gaps.at(-1);
    if (last?.weekday === weekday + 1 && last.toMin === minute) last.toMin += 1;
    else gaps.push({ weekday: weekday + 1, fromMin: minute, toMin: minute + 1 });
  }
  return gaps;
}

/**
 * The stretches in which a weekday's prices go on while the outlet is closed. One that runs past midnight
 * ends after 1,440.
 */
export function rentalPricedOutsideHours(
  windows: readonly RentalPriceWindow[],
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  midnightMode = 'start_day',
): RentalPriceGap[] {
  // Without hours an outlet has never been closed.
  if (hours.length === 0) return [];
  const priced = windows.filter((window) => isRegular(window) && isPriced(window));
  return coverageOf(hours, dayCutoffMin, midnightMode).flatMap((open, weekday) => {
    const ofDay = priced.filter((window) => rentalDayInMask(window.days, weekday));
    const outside = open.map(
      (isOpen, minute) => !isOpen && ofDay.some((window) => holdsMinute(window, minute)),
    );
    return runsOf(outside).map(([from, to]) => {
      return { weekday: weekday + 1, fromMin: from, toMin: from + clockRangeLength(from, to) };
    });
  });
}

/** The minutes of a week in which the outlet is open, in order, each with the weekday whose prices it pays. */
function openMinutes(
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  midnightMode: string,
): { weekday: number; minute: number; prices: number }[] {
  const open = Array<boolean>(MINUTES_PER_WEEK).fill(false);
  for (const { weekday, open_min, close_min, closed } of hours) {
    if (closed) continue;
    const from = (weekday - 1) * MINUTES_PER_DAY + open_min;
    const to = from + clockRangeLength(open_min, close_min);
    for (let minute = from; minute < to; minute++) open[minute % MINUTES_PER_WEEK] = true;
  }
  const cutoffs = rentalDayCutoffs(hours, dayCutoffMin);
  return open.flatMap((isOpen, index) => {
    if (!isOpen) return [];
    const weekday = Math.floor(index / MINUTES_PER_DAY);
    const minute = index % MINUTES_PER_DAY;
    const isNightBefore = midnightMode === 'start_day' && minute < (cutoffs[weekday] ?? 0);
    return [{ weekday, minute, prices: isNightBefore ? (weekday + 6) % 7 : weekday }];
  });
}
