/*
 * Stores four barbers as serving staff of the outlet. Their names are keys for the rest of the
 * sample: the commission rates and the queue look people up by them, so a changed name must change
 * there too.
 */
import { businessDate } from '../../outlet/businessDate.ts';
import { serviceStaff } from '../../service/serviceStaff.ts';
import type { SampleShop } from '../sampleShop.ts';

const PEOPLE: [name: string, role: string, color: string][] = [
  ['Andi', 'Barber senior', '1'],
  ['Budi Hartono', 'Barber', '2'],
  ['Budi Setiawan', 'Barber', '3'],
  ['Candra', 'Barber', '4'],
];

/** Who serves. Candra is off today, and on this day of every week. */
export function addPeople({ db, outlet, now }: SampleShop): void {
  // Sunday's 0 becomes 7, as days off run from 1 to 7.
  const today = new Date(businessDate(outlet, now)).getUTCDay() || 7;
  for (const [name, role_label, color] of PEOPLE) {
    db.insert(serviceStaff, {
      outlet_id: outlet.id,
      name,
      role_label,
      color,
      serves: true,
      days: [],
      regular_days_off: name === 'Candra' ? [today] : [],
      client_updated_at: now.toISOString(),
    });
  }
}
