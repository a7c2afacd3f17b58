/*
 * Takes the pictures off punches and staff reports while their rows stay. The timed job does it by
 * age, outlet by outlet, with each outlet's own number of days. forgetPhotosOf does it for one
 * employee at once, whatever the age.
 */
import type { Db } from '../core/store/store.ts';
import type { TimedJob } from '../core/timer.ts';
import { outlets } from '../outlet/outlets.ts';
import { attendanceSettingsOf, punches, staffReports } from './rows.ts';

const DAY_MS = 86_400_000;
/** Of one outlet at a time: the next ones follow seconds later. */
const AT_ONCE = 200;

/**
 * Both fields change together: has_photo is what the queries here look for, so a cleared punch
 * drops out and the next run gets on to others.
 */
const NO_PHOTO = { picture: null, has_photo: false } as const;

/** Pictures of punches and reports are there to settle doubts, and go when nobody has any. The times stay. */
export const forgetOldPhotos: TimedJob = {
  name: 'photos of punches',
  run({ db, now }) {
    for (const { id } of db.list(outlets)) {
      const before = new Date(
        Date.parse(now) - attendanceSettingsOf(db, id).photo_days * DAY_MS,
      ).toISOString();
      const old = db.select<{ id: string }>(
        `SELECT id FROM attendance_punches
        WHERE has_photo = 1 AND outlet_id = :id AND happened_at < :before LIMIT ${AT_ONCE}`,
        { id, before },
      );
      for (const punch of old) db.update(punches, punch.id, NO_PHOTO);
      // Reports have no has_photo, so the picture column itself tells which are left.
      const oldReports = db.select<{ id: string }>(
        `SELECT id FROM staff_reports
        WHERE outlet_id = :id AND happened_at < :before AND picture IS NOT NULL LIMIT ${AT_ONCE}`,
        { id, before },
      );
      for (const report of oldReports) db.update(staffReports, report.id, { picture: null });
    }
  },
};

export function forgetPhotosOf(db: Db, employeeId: string): void {
  // An assignment is kept as a correction and applied when the log is read, so the punch's own row
  // may still name somebody else or nobody.
  const own = db.select<{ id: string }>(
    `SELECT id FROM attendance_punches WHERE has_photo = 1 AND (employee_id = :employeeId
      OR id IN (SELECT punch_id FROM attendance_corrections WHERE kind = 'assign' AND employee_id = :employeeId))`,
    { employeeId },
  );
  for (const { id } of own) db.update(punches, id, NO_PHOTO);
  for (const { id } of db.list(staffReports, { employee_id: employeeId })) {
    db.update(staffReports, id, { picture: null });
  }
}
