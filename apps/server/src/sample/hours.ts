/*
 * Makes up three weeks of clocking in and out for the staff, together with the loose ends that a
 * manager finds. Each plan in PLANS becomes an employee linked to a user of the same name, who
 * must exist already. Punches are then worked out day by day through one helper, which drops those
 * that lie in the future. Last come a punch with a photo that names nobody and a report about a
 * forgotten punch.
 */
import { randomUUID } from 'node:crypto';
import jpeg from 'jpeg-js';
import { users } from '../core/identity.ts';
import { employees, type PunchRow, punches, staffReports } from '../hr/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { DAY_MS, HOUR_MS, midnightOf } from './pastDays.ts';
import type { SampleShop } from './sampleShop.ts';

const WEEKS = 3;
/** When they come, for how long, and on which day of the week they are off. */
const PLANS: Record<string, [from: number, hours: number, off: number]> = {
  'Rani Puspita': [7.9, 8.6, 6],
  'Dimas Aryo': [7.8, 7.3, 5],
  'Sari Lestari': [8, 8.1, 4],
  'Bagus Wicaksono': [10, 8.3, 0],
  'Yohanes Tobing': [6.4, 6.2, 1],
  'Maya Anggraini': [7.7, 9, 3],
  'Putri Maharani': [11.6, 8.2, 2],
  'Fajar Nugroho': [13, 8.2, 1],
};

/** How many days ago they left without a word; one of them has told a manager since. */
const FORGOTTEN: Record<string, number> = { 'Rani Puspita': 1, 'Bagus Wicaksono': 1, 'Fajar Nugroho': 4 };

/** Three weeks of work at the café, with what a manager has to settle. */
export function addHours({ db, outlet, now }: SampleShop): void {
  // Keeps the modules that the outlet has and adds this one.
  db.update(outlets, outlet.id, { modules: [...(db.get(outlets, outlet.id).modules ?? []), 'absensi'] });
  const where = { outlet_id: outlet.id, device_id: randomUUID(), surface: 'till', type: 'image/jpeg' };
  const punch = (kind: string, at: number, more: Partial<PunchRow> = {}) => {
    // Somebody whose working day is not over has come in today but not left.
    if (at > now.getTime()) return;
    db.insert(punches, {
      ...where,
      client_event_id: randomUUID(),
      kind,
      happened_at: new Date(at).toISOString(),
      known_by: 'name',
      queued: false,
      has_photo: false,
      flags: [],
      ...more,
    });
  };
  const today = midnightOf(now);
  // The place in PLANS matters twice: it varies the minutes below, and the report at the end picks
  // the fourth person by it.
  const people = Object.entries(PLANS).map(([name, plan], place) => {
    const user = db.first(users, { display_name: name })!;
    const { id } = db.insert(employees, { name, outlet_ids: [outlet.id], user_id: user.id });
    return { id, name, plan, place };
  });
  for (const { id: employee_id, name, plan, place } of people) {
    const [from, hours, off] = plan;
    for (let ago = WEEKS * 7; ago >= 0; ago--) {
      // Days off count from 0 for Sunday. Today is never skipped, so that there is somebody at
      // work.
      if (new Date(today - ago * DAY_MS).getUTCDay() === off && ago > 0) continue;
      // Nobody comes to the minute.
      const late = (((ago * 7 + place * 5) % 11) - 4) / 60;
      // The shift runs from 4 minutes early to 6 late. For place 1 two days ago, 19 % 11 - 4 gives
      // 4 minutes, so 7.8 hours, or 07:48, becomes 07:52.
      const came = today - ago * DAY_MS + (from + late) * HOUR_MS;
      punch('in', came, { employee_id });
      const forgot = FORGOTTEN[name] === ago;
      if (!forgot) punch('out', came + (hours + late) * HOUR_MS, { employee_id });
    }
  }

  // Four bytes a pixel, all of the same low value, which gives a plain dark picture.
  const dark = Buffer.alloc(240 * 320 * 4, 24);
  const picture = new Uint8Array(jpeg.encode({ data: dark, width: 240, height: 320 }, 60).data);
  // Carries no employee_id. What is passed here replaces the defaults in punch, which has no photo
  // and knows people by name.
  punch('in', today - 2 * DAY_MS + 6.52 * HOUR_MS, {
    picture,
    has_photo: true,
    queued: true,
    known_by: 'face',
    flags: ['queued_offline'],
  });
  // Belongs to the day before, for which FORGOTTEN leaves out this person's punch; 18.4 hours is
  // 18:24.
  db.insert(staffReports, {
    client_event_id: randomUUID(),
    outlet_id: outlet.id,
    device_id: where.device_id,
    kind: 'attendance',
    employee_id: people[3]!.id,
    intended_kind: 'out',
    note: 'Listrik mati, pulang 18.20',
    happened_at: new Date(today - DAY_MS + 18.4 * HOUR_MS).toISOString(),
  });
}
