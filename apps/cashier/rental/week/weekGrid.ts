import { holdsMinute } from '@meradin/domain/rental/clock/priceRow';
import { isRegular } from '@meradin/domain/rental/clock/priceWindow';
import { clockRangeLength, rentalDayInMask } from '@meradin/domain/rental/clock/rentalClock';
import type { RentalOutletHours } from '@meradin/domain/rental/config';
import type { RentalPriceWindow } from '@meradin/domain/rental/types';

const DAY_H = 24;
/** The row below Sunday. */
export const HOLIDAY_ROW = 7;

/** The hours in which an outlet is open on any day, from its earliest opening on. */
export function gridHours(hours: readonly RentalOutletHours[]): number[] {
  const open = hours.filter(({ closed }) => !closed);
  if (open.length === 0) return Array.from({ length: DAY_H }, (_, hour) => hour);
  const shown = new Set<number>();
  for (const { open_min, close_min } of open) {
    const end = open_min + clockRangeLength(open_min, close_min);
    for (let hour = Math.floor(open_min / 60); hour * 60 < end; hour++) shown.add(hour % DAY_H);
  }
  const first = Math.floor(Math.min(...open.map(({ open_min }) => open_min)) / 60);
  return Array.from({ length: DAY_H }, (_, at) => (first + at) % DAY_H).filter((hour) => shown.has(hour));
}

/** The window that prices a minute on a row of the week. */
export const ownerAt = (
  windows: readonly RentalPriceWindow[],
  row: number,
  minute: number,
): RentalPriceWindow | undefined =>
  windows.find(
    (window) =>
      (row === HOLIDAY_ROW ? window.is_holiday : isRegular(window) && rentalDayInMask(window.days, row)) &&
      holdsMinute(window, minute),
  );

/** Neighbouring hours of a row with the same tariff. */
export interface Band {
  /** The place of its first hour in the grid. */
  at: number;
  span: number;
  owner: RentalPriceWindow | undefined;
}

export function bandsOf(
  windows: readonly RentalPriceWindow[],
  row: number,
  hours: readonly number[],
): Band[] {
  const bands: Band[] = [];
  for (const [at, hour] of hours.entries()) {
    const owner = ownerAt(windows, row, hour * 60);
    const last = bands.at(-1);
    if (last && last.owner?.name === owner?.name && last.owner?.kind === owner?.kind) last.span += 1;
    else bands.push({ at, span: 1, owner });
  }
  return bands;
}

export interface Cell {
  row: number;
  /** The place of an hour in the grid, since a night goes on after midnight. */
  at: number;
}

/** What a stroke from one cell to another covers. */
export function strokeRange(from: Cell, to: Cell, hours: readonly number[]) {
  const [top, bottom] = [Math.min(from.row, to.row), Math.max(from.row, to.row)];
  const [first, last] = [Math.min(from.at, to.at), Math.max(from.at, to.at)];
  return {
    rows: Array.from({ length: bottom - top + 1 }, (_, row) => top + row),
    fromMin: hours[first]! * 60,
    toMin: ((hours[last]! + 1) % DAY_H) * 60,
  };
}
