import { rentalRequiredCoverage } from '../clock/priceGaps.ts';
import { isRegular } from '../clock/priceWindow.ts';
import { MINUTES_PER_DAY, rentalClockInRange, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';

/** The window that prices each minute of a day, where the outlet is open. */
type Owners = (RentalPriceWindow | undefined)[];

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
  const owners = required.map((open, weekday) => ownersOf(open, weekday, regular));
  return windows.flatMap((window) => {
    if (isRegular(window)) return stretchesOf(window, owners);
    // A holiday can fall on any weekday, but a window for its evening stays one for the evening.
    const open = minutesOfDay((minute) => holds(window, minute) && required.some((day) => day[minute]));
    return arcs(open, window).map((arc) => ({ ...window, ...arc }));
  });
}

function ownersOf(open: readonly boolean[], weekday: number, regular: readonly RentalPriceWindow[]): Owners {
  const ofDay = regular.filter((window) => rentalDayInMask(window.days, weekday));
  const owners: Owners = open.map((isOpen, minute) =>
    isOpen ? ofDay.find((window) => holds(window, minute)) : undefined,
  );
  const fillFrom = (minute: number, neighbour: number) => {
    if (open[minute]) owners[minute] ??= owners[(neighbour + MINUTES_PER_DAY) % MINUTES_PER_DAY];
  };
  // Each way takes two turns, as the hours after midnight continue those before it.
  for (let turn = 0; turn < 2; turn++) {
    for (let minute = 0; minute < MINUTES_PER_DAY; minute++) fillFrom(minute, minute - 1);
  }
  for (let turn = 0; turn < 2; turn++) {
    for (let minute = MINUTES_PER_DAY - 1; minute >= 0; minute--) fillFrom(minute, minute + 1);
  }
  return owners.map((owner, minute) => owner ?? (open[minute] ? (ofDay[0] ?? regular[0]) : undefined));
}

/** One window for each stretch that a window prices, on all weekdays that share the stretch. */
function stretchesOf(window: RentalPriceWindow, owners: readonly Owners[]): RentalPriceWindow[] {
  const stretches: RentalPriceWindow[] = [];
  for (const [weekday, ofDay] of owners.entries()) {
    for (const arc of arcs(
      minutesOfDay((minute) => ofDay[minute] === window),
      window,
    )) {
      const same = stretches.find(
        ({ start_min, end_min }) => start_min === arc.start_min && end_min === arc.end_min,
      );
      if (same) same.days |= 1 << weekday;
      else stretches.push({ ...window, ...arc, days: 1 << weekday });
    }
  }
  return stretches;
}

/** The runs of set minutes as clock ranges; one that reaches midnight goes on with the run after it. */
function arcs(
  minutes: readonly boolean[],
  window: RentalPriceWindow,
): { start_min: number; end_min: number }[] {
  if (!minutes.includes(false)) return [{ start_min: window.start_min, end_min: window.start_min }];
  const before = (minute: number) => minutes.at(minute - 1);
  const starts = [...minutes.keys()].filter((minute) => minutes[minute] && !before(minute));
  return starts.map((start_min) => {
    const end = minutes.indexOf(false, start_min);
    return { start_min, end_min: end === -1 ? minutes.indexOf(false) : end };
  });
}

function minutesOfDay(test: (minute: number) => boolean): boolean[] {
  return Array.from({ length: MINUTES_PER_DAY }, (_, minute) => test(minute));
}

function holds({ start_min, end_min }: RentalPriceWindow, minute: number): boolean {
  return rentalClockInRange(start_min, end_min, minute);
}
