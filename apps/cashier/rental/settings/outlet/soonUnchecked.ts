import { isRegular } from '@meradin/domain/rental/clock/priceWindow';
import { rentalDayNumber, rentalISODate } from '@meradin/domain/rental/clock/rentalClock';
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { upcomingHolidays } from './holidayDates';

const DAYS_AHEAD = 14;

/** The public holidays of the next days that nobody has confirmed: until then they cost what any weekday costs. */
export function soonUnchecked(config: RentalConfig, outlet: RentalOutlet, nowMs: number) {
  const rented = new Set(config.units.flatMap((unit) => (unit.outlet_id === outlet.id ? unit.kelas_id : [])));
  const hasPrices = config.kelas.some(({ id, windows }) => rented.has(id) && !windows.every(isRegular));
  // Where no price is for holidays, there is nothing to confirm.
  if (!hasPrices) return [];
  const last = rentalISODate(rentalDayNumber(nowMs / 1000, outlet.utc_offset_min, 0) + DAYS_AHEAD);
  return upcomingHolidays(config, outlet, nowMs).filter(
    ({ source, confirmed, date }) => source === 'national' && !confirmed && date <= last,
  );
}
