/*
 * Answers what people worked between two days, and reads and changes an outlet's attendance
 * settings. For the hours, one punch log is read for everybody, then sessionsOf picks each
 * person's work out of it and shownSession turns that into the answer's form. Without an
 * employee_id the report covers one outlet. With one it covers that person at the outlets where
 * the reader works, and lists their single punches too.
 */
import type { AttendanceDayRecord } from '@meradin/domain/schedule/attendanceDayRecord';
import type { PunchKind } from '@meradin/wire/hr/attendance';
import {
  AttendanceSettings,
  AttendanceSettingsChange,
  HoursQuery,
  HoursReport,
  type PunchRecord,
  type WorkSession,
} from '@meradin/wire/hr/hours';
import type { BusinessCall } from '../core/call.ts';
import { pictureLink } from '../core/pictureLinks.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { outlets } from '../outlet/outlets.ts';
import { linkWarnings } from './linkWarnings.ts';
import { PHOTO_PATH } from './photoRoutes.ts';
import { type LoggedPunch, type PunchLog, readPunchLog, sessionsOf } from './punchLog.ts';
import { attendanceSettings, attendanceSettingsOf, employees } from './rows.ts';

const settingsPath = '/v1/outlets/:outlet_id/attendance-settings';

export const hoursRoutes = resource('attendance_hours', (route) => {
  route.get(
    '/v1/attendance/hours',
    { who: { can: 'hr.attendance.view' }, query: HoursQuery, answer: HoursReport },
    (call) => {
      const { db, query, now, user } = call;
      const { from, to, outlet_id, employee_id } = query;
      db.get(outlets, outlet_id);
      // The log reaches beyond the days asked for, so that work across their edges finds both its
      // ends. isShown cuts the surplus off again.
      const log = readPunchLog(db, from, to);
      // Somebody's whole record may hold days at outlets that aren't the reader's.
      const isShown = (date: string, at: string) => date >= from && date <= to && worksAt(user, at);
      // Read in the order of names, which the steps below keep for the answer.
      const all = db.list(employees, {}, { order: 'name' });
      const warnings = linkWarnings(db, all);
      // With an employee_id, outlet_id no longer narrows the sessions. The single punches are left
      // empty for a whole team.
      const people = all
        .filter(({ id }) => !employee_id || id === employee_id)
        .map(({ id, name, outlet_ids, archived_at }) => ({
          id,
          name,
          // Nobody waits for those who have left the team.
          isHere: outlet_ids.includes(outlet_id) && !archived_at && warnings.get(id) !== 'gone',
          sessions: sessionsOf(log, id, now)
            .filter((one) => isShown(one.businessDate, one.outletId))
            .filter((one) => employee_id || one.outletId === outlet_id)
            .map((one) => shownSession(log, one)),
          punches: employee_id
            ? punchesOf(call, log, id).filter((punch) => isShown(punch.date, punch.outlet_id))
            : [],
        }));
      // The outlet's present team is listed even without any work. Others appear if they have
      // sessions here, such as somebody helping out or archived since. A person asked for by id
      // stays in either way. isHere serves this choice alone and is taken out of the answer.
      return {
        employees: people
          .filter(({ isHere, sessions }) => isHere || employee_id || sessions.length > 0)
          .map(({ isHere: _, ...person }) => person),
      };
    },
  );

  route.get(
    settingsPath,
    { who: { can: 'hr.attendance.view' }, answer: AttendanceSettings },
    ({ db, params }) => attendanceSettingsOf(db, db.get(outlets, params.outlet_id).id),
  );

  route.patch(
    settingsPath,
    {
      who: { can: 'hr.employee.manage' },
      body: AttendanceSettingsChange,
      answer: AttendanceSettings,
      tells: 'attendance_changed',
    },
    ({ db, params, body }) => {
      const { id } = db.get(outlets, params.outlet_id);
      // The change is laid over the settings in force, so what it leaves out keeps its value, and
      // the whole set is stored under the outlet's id.
      const after = { ...attendanceSettingsOf(db, id), ...body };
      db.put(attendanceSettings, { id, ...after });
      return after;
    },
  );
});

function shownSession(log: PunchLog, one: AttendanceDayRecord): WorkSession {
  // Either end of a session may have been corrected, but the answer has room for one name and
  // reason: the later correction wins. If the start was put right first and the end after it, the
  // end's reason shows. An end without a punch finds nothing in the map.
  const correction = [one.inPunchId, one.outPunchId]
    .map((id) => log.correctionOf.get(id))
    .filter((found) => found !== undefined)
    .sort((a, b) => a.created_at.localeCompare(b.created_at))
    .at(-1);
  // An end without a punch has an empty id, which goes out as null.
  return {
    date: one.businessDate,
    outlet_id: one.outletId,
    in: one.in,
    out: one.out,
    in_punch_id: one.inPunchId || null,
    out_punch_id: one.outPunchId || null,
    worked_minutes: one.workedMinutes,
    break_minutes: one.breakMinutes,
    half_breaks: one.halfBreaks.map(({ id, kind, at }) => ({ id, kind: kind as PunchKind, at })),
    flags: one.flags,
    open_flags: one.open.map(({ flag }) => flag),
    corrected_by: correction?.by_name ?? null,
    reason: correction?.reason ?? null,
  };
}

/**
 * Voided punches are no longer among log.punches, so they are added back here and sorted in by
 * time. Unlike sessionsOf, this doesn't go through withoutRepeats.
 */
const punchesOf = (call: BusinessCall, log: PunchLog, employeeId: string): PunchRecord[] =>
  [...log.punches.values(), ...log.voided]
    .filter((punch) => punch.employeeId === employeeId)
    .sort((a, b) => a.at.localeCompare(b.at))
    .map((punch) => {
      // For a voided punch this is as a rule the voiding itself, so the list can say who took it
      // away and why.
      const correction = log.correctionOf.get(punch.id);
      // The outlet, day and time are those after all corrections, as readPunchLog has worked them
      // in already.
      return {
        id: punch.id,
        date: punch.businessDate,
        kind: punch.kind as PunchKind,
        at: punch.at,
        outlet_id: punch.outletId,
        queued: punch.queued,
        by: punch.by,
        photo_url: photoOf(call, punch),
        corrected_by: correction?.by_name ?? null,
        reason: correction?.reason ?? null,
        is_void: !log.punches.has(punch.id),
      };
    });

/** Its address, for whoever may look at it. */
export const photoOf = (call: BusinessCall, punch: Pick<LoggedPunch, 'id' | 'hasPhoto'> | undefined) =>
  punch?.hasPhoto && call.can('hr.attendance.photos') ? pictureLink(call, PHOTO_PATH, punch.id) : null;
