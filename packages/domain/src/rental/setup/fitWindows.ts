import { rentalRequiredCoverage } from '../clock/priceGaps.ts';
import { holdsMinute, type PriceRow, priceRow, stretchesOf, windowsOfRows } from '../clock/priceRow.ts';
import { isRegular } from '../clock/priceWindow.ts';
import { MINUTES_PER_DAY, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';

/**
 * Stretches and cuts price windows so that they cover the opening hours and nothing else. Open time without
 * a price takes that of the time before it, or else of the time after it. Closed hours that `before` prices keep a
 * price: they may be open again next month.
 */
export function rentalFitWindows(
  windows: readonly RentalPriceWindow[],
  hours: readonly RentalOutletHours[],
  dayCutoffMin = 0,
  before: readonly RentalPriceWindow[] = [],
): RentalPriceWindow[] {
  const coverage = rentalRequiredCoverage(hours, dayCutoffMin);
  if (!coverage.some((open) => open.includes(true))) return windows.map((window) => ({ ...window }));

  const regular = windows.filter(isRegular);
  const required = coverage.map((open, weekday) => {
    const ofDay = before.filter((window) => isRegular(window) && rentalDayInMask(window.days, weekday));
    return open.map((isOpen, minute) => isOpen || ofDay.some((window) => holdsMinute(window, minute)));
  });
  const weekdays = required.map((priced, weekday) =>
    fittedRow(priced, weekday, regular, coverage[weekday] ?? []),
  );
  return windows.flatMap((window) => {
    if (isRegular(window)) return windowsOfRows(window, weekdays);
    // A holiday can fall on any weekday, but a window for its evening stays one for the evening.
    const isPriced = (minute: number) => required.some((priced) => priced[minute]);
    const isNew = (minute: number) =>
      regular.length > 0 && !regular.some((each) => holdsMinute(each, minute));
    const hasMoved = !coverage.some((open) => open.some((isOpen, minute) => isOpen && !isNew(minute)));
    const held = heldOnHolidays(window, isPriced, isNew, hasMoved);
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
  isPriced: (minute: number) => boolean,
  isNew: (minute: number) => boolean,
  hasMoved: boolean,
): boolean[] {
  const minutes = Array.from({ length: MINUTES_PER_DAY }, (_, minute) => minute);
  const counts = (minute: number) => hasMoved || isPriced(minute);
  const held = minutes.map((minute) =>
    counts(minute) && !isNew(minute) ? holdsMinute(window, minute) : undefined,
  );
  const fill = (minute: number, step: number) => {
    if (counts(minute)) held[minute] ??= held[(minute + step + MINUTES_PER_DAY) % MINUTES_PER_DAY];
  };
  for (const minute of [...minutes, ...minutes]) fill(minute, -1);
  for (const minute of [...minutes, ...minutes].reverse()) fill(minute, 1);
  return held.map((holds, minute) => holds === true && isPriced(minute));
}

function fittedRow(
  priced: readonly boolean[],
  weekday: number,
  regular: readonly RentalPriceWindow[],
  open: readonly boolean[],
): PriceRow {
  const ofDay = regular.filter((window) => rentalDayInMask(window.days, weekday));
  const row = priceRow((minute) => {
    const holding = priced[minute] ? ofDay.filter((window) => holdsMinute(window, minute)) : [];
    // A new tariff that lies over the others holds in open hours alone.
    return holding.at(open[minute] ? -1 : 0);
  });
  const fillFrom = (minute: number, neighbour: number) => {
    if (priced[minute]) row[minute] ??= row[(neighbour + MINUTES_PER_DAY) % MINUTES_PER_DAY];
  };
  // Each way takes two turns, as the hours after midnight continue those before it.
  for (let turn = 0; turn < 2; turn++) {
    for (let minute = 0; minute < MINUTES_PER_DAY; minute++) fillFrom(minute, minute - 1);
  }
  for (let turn = 0; turn < 2; turn++) {
    for (let minute = MINUTES_PER_DAY - 1; minute >= 0; minute--) fillFrom(minute, minute + 1);
  }
  return row.map((owner, minute) => owner ?? (priced[minute] ? (ofDay[0] ?? regular[0]) : undefined));
}
