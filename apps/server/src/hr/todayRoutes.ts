/*
 * Tells a till who may clock in at its outlet, who is at work there and who has left today. The
 * outlet comes from the device, not from the request. Names are chosen by workplace, but “in” and
 * “left” come from the sessions in the punch log.
 */
import { AttendanceToday } from '@meradin/wire/hr/attendance';
import { resource } from '../core/resource.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { readPunchLog, sessionsOf } from './punchLog.ts';
import { attendanceSettingsOf, employees, faces } from './rows.ts';

export const attendanceTodayRoutes = resource('attendance_today', (route) => {
  route.get(
    '/v1/attendance/today',
    { who: { devices: ['cashier'] }, answer: AttendanceToday },
    ({ db, caller, now }) => {
      const outlet = db.get(outlets, caller.device!.outlet_id);
      const today = businessDate(outlet, now);
      const known = new Set(db.list(faces).map(({ id }) => id));
      const people = db.list(employees, { archived_at: null }, { order: 'name' });
      const log = readPunchLog(db, now, now);
      const answer: AttendanceToday = {
        employees: people
          .filter(({ outlet_ids }) => outlet_ids.includes(outlet.id))
          .map(({ id, name, nickname }) => ({ id, name, nickname: nickname ?? '', has_face: known.has(id) })),
        in: [],
        left: [],
        has_breaks: attendanceSettingsOf(db, outlet.id).has_breaks,
      };
      // Goes through everybody, not just those listed above: somebody from another outlet may be
      // working here today.
      for (const { id, name } of people) {
        const here = sessionsOf(log, id, now).filter(({ outletId }) => outletId === outlet.id);
        // Work that ended on an earlier business day shows up in neither list, nor does open work
        // flagged as forgot_out.
        for (const { in: came, out, flags } of here) {
          // Also from a night that had begun yesterday.
          if (out && businessDate(outlet, out) === today)
            answer.left.push({ id, name, in_at: came, out_at: out });
          else if (came && !out && !flags.includes('forgot_out')) answer.in.push({ id, name, at: came });
        }
      }
      // Whoever came last stands first.
      answer.in.sort((a, b) => b.at.localeCompare(a.at));
      answer.left.sort((a, b) => b.out_at.localeCompare(a.out_at));
      return answer;
    },
  );
});
