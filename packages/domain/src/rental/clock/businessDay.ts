import { utcOffsetOf } from '../../schedule/outletOffset.ts';
import type { RentalOutlet, RentalOutletHours } from '../config.ts';
import { rentalDayNumber, rentalWeekday } from './rentalClock.ts';

/** What it takes to tell an outlet's business day. */
export interface RentalDayClock {
  hours: RentalOutletHours[];
  dayCutoffMin: number;
  utcOffsetMin: number;
}

export function rentalDayClockOf(
  outlet: Pick<RentalOutlet, 'hours' | 'day_cutoff_min' | 'utc_offset_min'> | null | undefined,
): RentalDayClock {
  return {
    hours: outlet?.hours ?? [],
    dayCutoffMin: outlet?.day_cutoff_min ?? 0,
    utcOffsetMin: utcOffsetOf(outlet),
  };
}

/**
 * For each weekday, Monday first, the minute at which its business day begins: when the night before has
 * closed, and never before the outlet's own cut-off.
 */
export function rentalDayCutoffs(hours: readonly RentalOutletHours[], dayCutoffMin: number): number[] {
  const cutoffs = Array<number>(7).fill(dayCutoffMin);
  for (const { weekday, open_min, close_min, closed } of hours) {
    if (closed || close_min > open_min) continue;
    const next = weekday % 7;
    cutoffs[next] = Math.max(cutoffs[next] ?? 0, close_min);
  }
  return cutoffs;
}

/** The cut-off that decides which business day an instant belongs to. */
export function rentalCutoffAt(
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  at: number,
  utcOffsetMin: number,
): number {
  const weekday = rentalWeekday(rentalDayNumber(at, utcOffsetMin, 0));
  return rentalDayCutoffs(hours, dayCutoffMin)[weekday] ?? dayCutoffMin;
}

export function rentalBusinessDay(
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  at: number,
  utcOffsetMin: number,
): number {
  return rentalDayNumber(at, utcOffsetMin, rentalCutoffAt(hours, dayCutoffMin, at, utcOffsetMin));
}
