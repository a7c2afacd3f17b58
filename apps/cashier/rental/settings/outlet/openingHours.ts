import type { RentalConfig, RentalOutlet, RentalOutletHours } from '@meradin/domain/rental/config';
import { rentalHoursToPrice } from '@meradin/domain/rental/setup/configGaps';
import { rentalFitWindows } from '@meradin/domain/rental/setup/fitWindows';
import { type RentalSetupDraft, rentalSetupInitial } from '@meradin/domain/rental/setup/setupDraft';
import { putKelas, putOps } from '../draftStore';

/** The stored hours as the sheet edits them: a weekday without any is closed. */
export function sheetHours({ hours = [] }: Pick<RentalOutlet, 'hours'>): RentalSetupDraft['hours'] {
  const [first] = hours;
  if (!first) return { mode: '24h', days: rentalSetupInitial().hours.days };
  const days = [1, 2, 3, 4, 5, 6, 7].map(
    (weekday) => hours.find((day) => day.weekday === weekday) ?? { ...first, weekday, closed: true },
  );
  const isSame = days.every(
    (day) => !day.closed && day.open_min === first.open_min && day.close_min === first.close_min,
  );
  return { mode: isSame ? 'same' : 'per_day', days };
}

/** New hours, with the prices stretched or cut so that each of them has one. */
export function openAt(config: RentalConfig, outlet: RentalOutlet, hours: RentalOutletHours[]): void {
  putOps({ op: 'outlet_hours.put', data: { outlet_id: outlet.id, hours } });
  const toPrice = rentalHoursToPrice({ ...outlet, hours, hours_set_at: new Date(0).toISOString() });
  const here = new Set(
    config.units.filter((unit) => unit.outlet_id === outlet.id).map(({ kelas_id }) => kelas_id),
  );
  // Classes that follow another take over its hours by themselves.
  const leaders = config.kelas.filter(
    (kelas) =>
      !kelas.follows_kelas_id &&
      config.kelas.some((each) => here.has(each.id) && (each.follows_kelas_id ?? each.id) === kelas.id),
  );
  for (const kelas of leaders) {
    putKelas({ ...kelas, windows: rentalFitWindows(kelas.windows, toPrice, outlet.day_cutoff_min) });
  }
}
