import { rentalRequiredCoverage } from '../clock/priceGaps.ts';
import { holdsMinute, type PriceRow, priceRow, stretchesOf, windowsOfRows } from '../clock/priceRow.ts';
import { isRegular } from '../clock/priceWindow.ts';
import { MINUTES_PER_DAY, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';

/**
 * Stretches and cuts price windows so that they cover the opening hours and nothing else. Open time without
 * a price takes that of the time before it, or else of the time after it.
 */
export function rentalFitWindows(
  windows: readonly RentalPriceWindow[],
  hours: readonly RentalOutletHours[],
  dayCutoffMin = 0,
): RentalPriceWindow[] {
  const required = rentalRequiredCoverage(hours, dayCutoffMin);
  if (!required.some((open) => open.includes(true))) return windows.map((window) => ({ ...window }));

  const regular = windows.filter(isRegular);
  const weekdays = required.map((open, weekday) => fittedRow(open, weekday, regular));
  return windows.flatMap((window) => {
    if (isRegular(window)) return windowsOfRows(window, weekdays);
    // A holiday can fall on any weekday, but a window for its evening stays one for the evening.
    const isOpen = (minute: number) => required.some((open) => open[minute]);
    const isNew = (minute: number) =>
      regular.length > 0 && !regular.some((each) => holdsMinute(each, minute));
    const held = heldOnHolidays(window, isOpen, isNew);
    const holiday = priceRow((minute) => (held[minute] ? window : undefined));
    return stretchesOf(window, holiday);
  });
}

/**
 * Hours that nothing was priced for before continue the holiday next to them, as they do any other day. Where the
 * opening hours have moved altogether, the holiday that ended last goes on in them.
 */
function heldOnHolidays(
  window: RentalPriceWindow,
  isOpen: (minute: number) => boolean,
  isNew: (minute: number) => boolean,
): boolean[] {
  const minutes = Array.from({ length: MINUTES_PER_DAY }, (_, minute) => minute);
  const hasMoved = !minutes.some((minute) => isOpen(minute) && !isNew(minute));
  const counts = (minute: number) => hasMoved || isOpen(minute);
  const held = minutes.map((minute) =>
    counts(minute) && !isNew(minute) ? holdsMinute(window, minute) : undefined,
  );
  const fill = (minute: number, step: number) => {
    if (counts(minute)) held[minute] ??= held[(minute + step + MINUTES_PER_DAY) % MINUTES_PER_DAY];
  };
  for (const minute of [...minutes, ...minutes]) fill(minute, -1);
  for (const minute of [...minutes, ...minutes].reverse()) fill(minute, 1);
  return held.map((holds, minute) => holds === true && isOpen(minute));
}

function fittedRow(
  open: readonly boolean[],
  weekday: number,
  regular: readonly RentalPriceWindow[],
): PriceRow {
  const ofDay = regular.filter((window) => rentalDayInMask(window.days, weekday));
  const row = priceRow((minute) =>
    open[minute] ? ofDay.find((window) => holdsMinute(window, minute)) : undefined,
  );
  const fillFrom = (minute: number, neighbour: number) => {
    if (open[minute]) row[minute] ??= row[(neighbour + MINUTES_PER_DAY) % MINUTES_PER_DAY];
  };
  // Each way takes two turns, as the hours after midnight continue those before it.
  for (let turn = 0; turn < 2; turn++) {
    for (let minute = 0; minute < MINUTES_PER_DAY; minute++) fillFrom(minute, minute - 1);
  }
  for (let turn = 0; turn < 2; turn++) {
    for (let minute = MINUTES_PER_DAY - 1; minute >= 0; minute--) fillFrom(minute, minute + 1);
  }
  return row.map((owner, minute) => owner ?? (open[minute] ? (ofDay[0] ?? regular[0]) : undefined));
}
