import { rentalHolidaysOf } from '@meradin/domain/rental/clock/holidays';
import { rentalDayNumber, rentalISODate } from '@meradin/domain/rental/clock/rentalClock';
import type { RentalConfig, RentalHoliday, RentalOutlet } from '@meradin/domain/rental/config';

export interface HolidayRow extends Omit<RentalHoliday, 'confirmed_at' | 'id'> {
  /** Null while it is only known, not kept. */
  id: string | null;
  confirmed: boolean;
}

export const outletToday = (outlet: Pick<RentalOutlet, 'utc_offset_min'>, nowMs: number): string =>
  rentalISODate(rentalDayNumber(nowMs / 1000, outlet.utc_offset_min, 0));

/** From today on: the dates that the business keeps, and the decreed ones that it doesn't keep yet. */
export function upcomingHolidays(config: RentalConfig, outlet: RentalOutlet, nowMs: number): HolidayRow[] {
  const today = outletToday(outlet, nowMs);
  const kept = config.holidays
    .filter((each) => (each.outlet_id ?? outlet.id) === outlet.id)
    .map(({ confirmed_at, ...holiday }): HolidayRow => ({ ...holiday, confirmed: confirmed_at !== null }));
  const known = new Set(kept.map(({ date }) => date));
  const year = Number(today.slice(0, 4));
  const decreed = [year, year + 1]
    .flatMap(rentalHolidaysOf)
    .filter(({ date }) => !known.has(date))
    .map((day): HolidayRow => ({ ...day, id: null, outlet_id: null, confirmed: false }));
  return [...kept, ...decreed].filter(({ date }) => date >= today).sort((a, b) => (a.date < b.date ? -1 : 1));
}

/** "25 Des"; with `today`, "25 Des 2027" in another year. */
export const dateText = (date: string, locale: string, today = date): string =>
  new Intl.DateTimeFormat(locale, {
    day: 'numeric',
    month: 'short',
    timeZone: 'UTC',
    ...(date.slice(0, 4) !== today.slice(0, 4) && { year: 'numeric' }),
  }).format(new Date(date));
