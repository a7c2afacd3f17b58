import { rentalDayCutoffs } from '../clock/businessDay.ts';
import { rentalPriceGaps } from '../clock/priceGaps.ts';
import { holdsMinute } from '../clock/priceRow.ts';
import { isPriced, isRegular } from '../clock/priceWindow.ts';
import { MINUTES_PER_DAY, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';

/** Open time without a price that one stroke fills: the same hours of days that had the same tariff before them. */
export interface RentalGapGroup {
  /** The days whose prices lack it, 0 for Monday: a night belongs to the evening before it. */
  rows: number[];
  fromMin: number;
  toMin: number;
  /** The tariff that goes before, which most would let go on; null without any. */
  tariff: string | null;
}

export function rentalGapGroups(
  windows: readonly RentalPriceWindow[],
  hours: readonly RentalOutletHours[],
  dayCutoffMin: number,
  midnightMode = 'start_day',
): RentalGapGroup[] {
  const cutoffs =
    midnightMode === 'start_day' ? rentalDayCutoffs(hours, dayCutoffMin) : Array<number>(7).fill(0);
  const rowAt = (day: number, minute: number) => (minute < (cutoffs[day] ?? 0) ? (day + 6) % 7 : day);
  const priced = windows.filter((window) => isRegular(window) && isPriced(window));

  const tariffBefore = (day: number, minute: number): string | null => {
    for (let back = 1; back <= MINUTES_PER_DAY; back++) {
      const at = (minute - back + MINUTES_PER_DAY) % MINUTES_PER_DAY;
      const row = rowAt(back > minute ? (day + 6) % 7 : day, at);
      const owner = priced.find((window) => rentalDayInMask(window.days, row) && holdsMinute(window, at));
      if (owner) return owner.name;
    }
    return null;
  };

  const groups: RentalGapGroup[] = [];
  for (const { weekday, fromMin, toMin } of rentalPriceGaps(windows, hours, dayCutoffMin, midnightMode)) {
    const day = weekday - 1;
    const cutoff = cutoffs[day] ?? 0;
    // One that goes on after the night's end lacks the prices of two days.
    const parts = fromMin < cutoff && toMin > cutoff ? [fromMin, cutoff, toMin] : [fromMin, toMin];
    for (let part = 1; part < parts.length; part++) {
      const [from, to] = [parts[part - 1]!, parts[part]!];
      const tariff = tariffBefore(day, from);
      const same = groups.find(
        (group) => group.fromMin === from && group.toMin === to && group.tariff === tariff,
      );
      if (same) same.rows.push(rowAt(day, from));
      else groups.push({ rows: [rowAt(day, from)], fromMin: from, toMin: to, tariff });
    }
  }
  for (const { rows } of groups) rows.sort((a, b) => a - b);
  return groups;
}
