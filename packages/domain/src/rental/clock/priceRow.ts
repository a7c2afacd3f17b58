import type { RentalPriceWindow } from '../types.ts';
import { MINUTES_PER_DAY, rentalClockInRange } from './rentalClock.ts';

/** The window that prices each minute of one weekday, or of a holiday. */
export type PriceRow = (RentalPriceWindow | undefined)[];

export function priceRow(ownerAt: (minute: number) => RentalPriceWindow | undefined): PriceRow {
  return Array.from({ length: MINUTES_PER_DAY }, (_, minute) => ownerAt(minute));
}

export function holdsMinute({ start_min, end_min }: RentalPriceWindow, minute: number): boolean {
  return rentalClockInRange(start_min, end_min, minute);
}

/** What a window became: one window for each stretch it prices, on all weekdays that share the stretch. */
export function windowsOfRows(window: RentalPriceWindow, weekdays: readonly PriceRow[]): RentalPriceWindow[] {
  const stretches: RentalPriceWindow[] = [];
  for (const [weekday, row] of weekdays.entries()) {
    for (const stretch of stretchesOf(window, row)) {
      const same = stretches.find(
        ({ start_min, end_min }) => start_min === stretch.start_min && end_min === stretch.end_min,
      );
      if (same) same.days |= 1 << weekday;
      else stretches.push({ ...stretch, days: 1 << weekday });
    }
  }
  return stretches;
}

/** A window cut to the minutes that it prices. */
export function stretchesOf(window: RentalPriceWindow, row: PriceRow): RentalPriceWindow[] {
  const minutes = row.map((owner) => owner === window);
  if (!minutes.includes(false)) return [{ ...window, end_min: window.start_min }];
  return runsOf(minutes).map(([start_min, end_min]) => ({ ...window, start_min, end_min }));
}

/** The runs of set minutes as clock ranges; one that reaches midnight goes on with the run after it. */
export function runsOf(minutes: readonly boolean[]): [from: number, to: number][] {
  if (!minutes.includes(false)) return [[0, 0]];
  const starts = [...minutes.keys()].filter((minute) => minutes[minute] && !minutes.at(minute - 1));
  return starts.map((from) => {
    const end = minutes.indexOf(false, from);
    return [from, end === -1 ? minutes.indexOf(false) : end];
  });
}
