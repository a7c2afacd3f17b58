import { RENTAL_NATIONAL_HOLIDAYS } from '@meradin/domain/rental/clock/holidays';
import { isRegular } from '@meradin/domain/rental/clock/priceWindow';
import { rentalDayNumber, rentalISODate } from '@meradin/domain/rental/clock/rentalClock';
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { upcomingHolidays } from './holidayDates';

const DAYS_AHEAD = 14;

const lastDay = (outlet: RentalOutlet, nowMs: number) =>
  rentalISODate(rentalDayNumber(nowMs / 1000, outlet.utc_offset_min, 0) + DAYS_AHEAD);

/** The year at hand, or about to begin, whose holidays this version doesn't know: their decree is younger. */
export function undecreedYear(outlet: RentalOutlet, nowMs: number): number | null {
  const year = Number(lastDay(outlet, nowMs).slice(0, 4));
  return RENTAL_NATIONAL_HOLIDAYS[year] ? null : year;
}

/**
 * The public holidays of the next days that nobody has confirmed: until then they cost what any weekday costs. And the
 * year of which nobody has added any to the few that are known without a decree.
 */
export function soonUnchecked(config: RentalConfig, outlet: RentalOutlet, nowMs: number) {
  const rented = new Set(config.units.flatMap((unit) => (unit.outlet_id === outlet.id ? unit.kelas_id : [])));
  const hasPrices = config.kelas.some(({ id, windows }) => rented.has(id) && !windows.every(isRegular));
  // Where no price is for holidays, there is nothing to confirm.
  if (!hasPrices) return { holidays: [], year: null };
  const last = lastDay(outlet, nowMs);
  const year = undecreedYear(outlet, nowMs);
  const isAdded = config.holidays.some(
    ({ source, date, outlet_id }) =>
      source === 'manual' && date.startsWith(`${year}-`) && (outlet_id ?? outlet.id) === outlet.id,
  );
  return {
    holidays: upcomingHolidays(config, outlet, nowMs).filter(
      ({ source, confirmed, date }) => source === 'national' && !confirmed && date <= last,
    ),
    year: isAdded ? null : year,
  };
}
