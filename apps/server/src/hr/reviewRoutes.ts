/*
 * Lists what an outlet's managers still have to decide about attendance and writes down what they
 * decide. The list joins two sources: staff reports without a settled_at, and punches that the log
 * shows without an owner or with an open flag. Nothing here rewrites a punch. A decision becomes a
 * new row in corrections, and the log is read again before most checks, so that they see what
 * earlier decisions left. Accepting a report ends in the same add as a correction sent directly.
 * The checks come before decide, since a refusal has to stop the write.
 */
import type { AttendanceDayRecord } from '@meradin/domain/schedule/attendanceDayRecord';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { type PunchToSet, punchTimeProblem } from '@meradin/domain/schedule/punchTime';
import { IdOf } from '@meradin/wire/fields';
import type { PunchKind } from '@meradin/wire/hr/attendance';
import {
  NewCorrection,
  REVIEW_KINDS,
  ReportDecision,
  type ReviewItem,
  ReviewList,
} from '@meradin/wire/hr/hours';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { NewRow } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { forgetFace } from './employeeRoutes.ts';
import { photoOf } from './hoursRoutes.ts';
import { readPunchLog, sessionsOf } from './punchLog.ts';
import { type CorrectionRow, corrections, employees, punches, staffReports } from './rows.ts';

const DAY_MS = 86_400_000;
/** What nobody has looked at for so long has been paid out by now. */
const LOOKED_AT_DAYS = 62;
/**
 * In milliseconds, not as a time string. Those who need an older punch take the smaller of this
 * and the punch's own time.
 */
const lookedAtFrom = (now: string) => Date.parse(now) - LOOKED_AT_DAYS * DAY_MS;

const correct = { can: 'hr.attendance.correct' } as const;

export const reviewRoutes = resource('attendance_review', (route) => {
  route.get(
    '/v1/attendance/review',
    {
      who: { can: 'hr.attendance.view' },
      answer: ReviewList,
      query: Type.Object({ outlet_id: IdOf('outlets') }),
    },
    (call) => ({ items: inOrder([...reportItems(call), ...punchItems(call)]) }),
  );

  route.post(
    '/v1/attendance/corrections',
    { who: correct, body: NewCorrection, tells: 'attendance_changed' },
    (call) => {
      const { body } = call;
      // Adding is the only kind that has no punch to start from; the others name one that the log
      // must still know.
      if (body.kind === 'add') add(call, body);
      else change(call, body);
    },
  );

  route.post(
    '/v1/attendance/reports/:staff_report_id/resolve',
    { who: correct, body: ReportDecision, tells: 'attendance_changed' },
    (call) => {
      const { db, body, now } = call;
      const report = db.get(staffReports, call.params.staff_report_id);
      // A report is settled once, whether it was accepted or not. Without this check a second
      // accept would add the same punch again.
      if (report.settled_at) refuse(409, 'already_settled');
      if (body.decision === 'accept' && report.kind === 'delete_face') forgetFace(call, report.employee_id);
      else if (body.decision === 'accept') {
        // Staff may have left out which punch they meant, so whoever accepts has to say it.
        const punch_kind = body.punch_kind ?? refuse(400, 'invalid_request', { fields: ['punch_kind'] });
        const { employee_id, outlet_id, happened_at } = report;
        // No punch_id goes along, so for an “out” the open work is picked by time. Without a time
        // from the manager, the one on the report counts.
        add(call, { employee_id, outlet_id, punch_kind, at: body.at ?? happened_at, reason: body.reason });
      }
      // Comes last: if add refuses, the report stays open and can be decided again.
      db.update(staffReports, report.id, { settled_at: now });
    },
  );
});

/** The newest first, but of one person's day what came first: who left at eight had to come before. */
function inOrder(items: ReviewItem[]): ReviewItem[] {
  // A punch that belongs to nobody is grouped by its own id, so strangers' punches of one day
  // aren't taken for one person's.
  const dayOf = ({ kind, employee_id, id, date }: ReviewItem) => `${kind} ${employee_id ?? id} ${date}`;
  // The latest time in each group. An empty string sorts before any time, so the first item of a
  // group sets it.
  const newest = new Map<string, string>();
  for (const item of items) {
    const day = dayOf(item);
    newest.set(day, [newest.get(day) ?? '', item.at].sort()[1]!);
  }
  // By kind, then by the group's latest time, then within the group from early to late. With one
  // person at 08:00 and 17:00 and another at 12:00, the order is 08:00, 17:00, 12:00. Comparing
  // the group keys before the times keeps two groups apart that share the same latest time.
  return items.sort(
    (a, b) =>
      REVIEW_KINDS.indexOf(a.kind) - REVIEW_KINDS.indexOf(b.kind) ||
      newest.get(dayOf(b))!.localeCompare(newest.get(dayOf(a))!) ||
      dayOf(a).localeCompare(dayOf(b)) ||
      a.at.localeCompare(b.at),
  );
}

function reportItems(call: BusinessCall & { query: { outlet_id: string } }): ReviewItem[] {
  const { db, query } = call;
  // The date shown is the outlet's business day, which its clock decides, not the calendar day of
  // the stored time.
  const clock = outletClock(db.get(outlets, query.outlet_id));
  return db.list(staffReports, { outlet_id: query.outlet_id, settled_at: null }).flatMap((report) => {
    const employee = db.find(employees, report.employee_id);
    if (!employee) return [];
    // A wish to have a face deleted has its own kind in the list and is shown without a photo.
    const isFace = report.kind === 'delete_face';
    return {
      kind: isFace ? 'delete_face' : 'report',
      id: report.id,
      employee_id: employee.id,
      name: employee.name,
      date: businessToday(Date.parse(report.happened_at), clock),
      at: report.happened_at,
      punch_kind: (report.intended_kind as PunchKind | undefined) ?? null,
      in: null,
      out: null,
      note: report.note ?? null,
      photo_url: isFace ? null : photoOf(call, { id: report.id, hasPhoto: report.picture !== null }),
    };
  });
}

function punchItems(call: BusinessCall & { query: { outlet_id: string } }): ReviewItem[] {
  const { db, now, query } = call;
  const log = readPunchLog(db, lookedAtFrom(now), now);
  // Of the days before, the log may know only one end.
  const firstDay = new Date(lookedAtFrom(now)).toISOString().slice(0, 10);
  // Fits punches and sessions alike, as both carry these two fields. Dates written as year, month
  // and day sort correctly as text.
  const isHere = ({ outletId, businessDate }: { outletId: string; businessDate: string }) =>
    outletId === query.outlet_id && businessDate >= firstDay;
  const nobodys = [...log.punches.values()]
    .filter((punch) => punch.employeeId === null && isHere(punch))
    .map(
      (punch): ReviewItem => ({
        kind: 'unmatched',
        id: punch.id,
        employee_id: null,
        name: null,
        date: punch.businessDate,
        at: punch.at,
        punch_kind: punch.kind as PunchKind,
        in: null,
        out: null,
        note: null,
        photo_url: photoOf(call, punch),
      }),
    );
  // Archived people are included, so what is open about their last days still turns up. A session
  // with two open flags gives two items, because each flag is acknowledged on its own.
  const doubtful = db.list(employees).flatMap(({ id: employee_id, name }) =>
    sessionsOf(log, employee_id, now)
      .filter(isHere)
      .flatMap((session) =>
        session.open.flatMap(({ flag, punchId }): ReviewItem[] => {
          const punch = log.punches.get(punchId);
          // Having waited in a till is no reason for a decision by itself; a doubtful time has a
          // flag of its own.
          if (!punch || flag === 'queued_offline') return [];
          return [
            {
              kind: flag,
              id: punchId,
              employee_id,
              name,
              date: session.businessDate,
              at: punch.at,
              punch_kind: punch.kind as PunchKind,
              in: session.in,
              out: session.out,
              note: null,
              photo_url: photoOf(call, punch),
            },
          ];
        }),
      ),
  );
  return [...nobodys, ...doubtful];
}

/**
 * The fields left out are filled in by decide alone, so no caller can set who decided or in which
 * turn.
 */
type Decision = Omit<NewRow<CorrectionRow>, 'by_user_id' | 'by_name' | 'turn'>;

function decide({ db, user }: BusinessCall, decision: Decision): void {
  const [last] = db.list(corrections, {}, { order: '-turn', limit: 1 });
  // One more than the highest turn so far, starting at 1. It orders two decisions that share the
  // same created_at.
  const turn = (last?.turn ?? 0) + 1;
  db.insert(corrections, { ...decision, by_user_id: user.id, by_name: user.display_name, turn });
}

function checkTime(call: BusinessCall, punch: PunchToSet, at: string): void {
  const problem = punchTimeProblem(punch, at, call.now);
  if (problem) refuse(422, `punch_${problem}`);
}

type Added = Omit<NewCorrection, 'client_event_id' | 'kind'>;

/** What somebody forgot to tap. */
function add(call: BusinessCall, { punch_id, employee_id, outlet_id, punch_kind, at, reason }: Added): void {
  const { db, now } = call;
  // An empty string counts as missing too. The refusal names all missing fields at once, and the
  // non-null marks further down rely on this check.
  const missing = Object.entries({ employee_id, outlet_id, punch_kind, at }).filter(([, value]) => !value);
  if (missing.length > 0) refuse(400, 'invalid_request', { fields: missing.map(([name]) => name) });
  db.get(employees, employee_id!);
  db.get(outlets, outlet_id!);
  // Reaches back as far as the new punch needs: for a time 90 days ago the log starts there, for
  // one of yesterday it starts 62 days ago.
  const log = readPunchLog(db, Math.min(Date.parse(at!), lookedAtFrom(now)), now);
  const sessions = sessionsOf(log, employee_id!, now);
  const punch =
    punch_kind === 'in' || punch_kind === 'out'
      ? endOfWork(sessions, punch_kind, at!, punch_id)
      : endOfBreak(sessions, punch_kind!, at!, punch_id);
  checkTime(call, punch, at!);
  decide(call, { kind: 'add', employee_id: employee_id!, outlet_id: outlet_id!, punch_kind, at, reason });
}

function endOfWork(
  sessions: readonly AttendanceDayRecord[],
  kind: 'in' | 'out',
  at: string,
  otherId: string | undefined,
): PunchToSet {
  // Work that has begun and has no end yet.
  const open = sessions.filter((session) => session.in !== null && session.out === null);
  // A named punch decides which work is meant. Otherwise an “out” goes to the latest open work
  // that began before it: with work open since yesterday 09:00 and today 08:00, an “out” for
  // yesterday 18:00 closes yesterday's. If none began before, the last open one is taken and the
  // time check judges it. An “in” without a named punch begins new work.
  const half = otherId
    ? sessions.find(({ inPunchId, outPunchId }) => [inPunchId, outPunchId].includes(otherId))
    : kind === 'out'
      ? // Not today's work, when it is about yesterday's.
        (open.findLast((session) => session.in! < at) ?? open.at(-1))
      : undefined;
  // Both ends are there already, perhaps because somebody else has just added the missing one.
  if (half?.in && half.out) refuse(409, 'already_settled');
  if (kind === 'out' && !half?.in) refuse(422, 'punch_without_in');
  return { kind, other: kind === 'out' ? half?.in : half?.out };
}

function endOfBreak(
  sessions: readonly AttendanceDayRecord[],
  kind: 'break_start' | 'break_end',
  at: string,
  otherId: string | undefined,
): PunchToSet {
  // Without otherId this finds nothing, and the break is then checked against the work alone.
  const half = sessions.flatMap(({ halfBreaks }) => halfBreaks).find(({ id }) => id === otherId);
  if (otherId && !half) refuse(409, 'already_settled');
  // The half that is there decides which work the break belongs to. With a start at 12:00 and an
  // end to add at 12:30, it is the latest work begun by 12:00.
  const work = workAround(sessions, half?.at ?? at) ?? refuse(422, 'punch_without_in');
  return { kind, other: half?.at, work };
}

/** The work that somebody had begun by then. */
const workAround = (sessions: readonly AttendanceDayRecord[], at: string) =>
  sessions.findLast((session) => session.in !== null && session.in <= at);

/** Gives a punch to somebody, moves it, takes it away, or says that it is all right. */
function change(call: BusinessCall, body: NewCorrection): void {
  const { db, now } = call;
  const { kind, punch_id = '', employee_id, at, flag, reason } = body;
  // A punch may have come from a till or from an earlier “add”, whose correction id then serves as
  // its punch id. The time is only needed to read the log from early enough.
  const tapped = db.find(punches, punch_id)?.happened_at ?? db.find(corrections, punch_id)?.at ?? now;
  const log = readPunchLog(db, Math.min(Date.parse(tapped), lookedAtFrom(now)), now);
  // What the log no longer holds can't be changed. A request without a punch_id ends here as well.
  const punch = log.punches.get(punch_id) ?? refuse(409, 'already_settled');
  if (kind === 'assign') {
    // Only a punch without an owner can be given to somebody.
    if (punch.employeeId) refuse(409, 'already_settled');
    db.get(employees, employee_id ?? refuse(400, 'invalid_request', { fields: ['employee_id'] }));
  }
  // Counted per flag: the same punch may still be acknowledged for another one.
  if (kind === 'acknowledge' && log.reviews.acknowledgedFlags.get(punch_id)?.has(flag ?? '')) {
    refuse(409, 'already_settled');
  }
  if (kind === 'retime') {
    const sessions = sessionsOf(log, punch.employeeId ?? '', now);
    // The session that this punch begins or ends, so that its new time can be held against the
    // other end.
    const own = sessions.find(({ inPunchId, outPunchId }) => [inPunchId, outPunchId].includes(punch_id));
    const moved = punch.kind as PunchKind;
    // An “in” or “out” is checked against the opposite end, a break against the work around the
    // time it had before the move.
    checkTime(
      call,
      moved === 'in' || moved === 'out'
        ? { kind: moved, other: moved === 'out' ? own?.in : own?.out }
        : { kind: moved, work: workAround(sessions, punch.at) },
      at ?? refuse(400, 'invalid_request', { fields: ['at'] }),
    );
  }
  decide(call, { kind, punch_id, employee_id, at, flag, reason });
}
