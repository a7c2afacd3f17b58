import type { RentalConfig, RentalOutlet, RentalOutletHours } from '@meradin/domain/rental/config';
import { rentalKelasOpenAt } from '@meradin/domain/rental/setup/kelasOpenAt';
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

/** New hours, with the prices stretched so that each of them has one. */
export function openAt(config: RentalConfig, outlet: RentalOutlet, hours: RentalOutletHours[]): void {
  putOps({ op: 'outlet_hours.put', data: { outlet_id: outlet.id, hours } });
  for (const kelas of rentalKelasOpenAt(config, outlet.id, hours)) putKelas(kelas);
}
