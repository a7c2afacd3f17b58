import { PunchAnswer, PunchFields, type PunchKind, StaffReportFields } from '@meradin/wire/hr/attendance';
import Type from 'typebox';
import { Upload } from '../core/answer/upload.ts';
import type { BusinessCall, Call } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import type { Look } from '../core/faceFinder.ts';
import { earliestOf } from '../core/happenedAt.ts';
import { refuse, tooMany } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { mayArriveNow } from '../core/tillSilences.ts';
import { outlets } from '../outlet/outlets.ts';
import { personOf } from './faces/personOf.ts';
import { readPicture } from './faces/readPicture.ts';
import { countStill } from './paceOfStills.ts';
import { intentOf } from './punchIntent.ts';
import { readPunchLog, sessionsOf } from './punchLog.ts';
import {
  attendanceSettingsOf,
  type EmployeeRow,
  employees,
  faces,
  type PunchRow,
  punches,
  staffReports,
} from './rows.ts';
import { waitedTime } from './waitedTime.ts';

const Punch = Type.Object({ ...PunchFields.properties, picture: Type.Optional(Upload) });
const Report = Type.Object({ ...StaffReportFields.properties, picture: Type.Optional(Upload) });

/** The till's own bearer says where it was: people clock in before anyone has signed in. */
const who: Callers = { devices: ['cashier'] };

type PunchCall = BusinessCall & { body: Type.Static<typeof Punch> };

const MOST_REPORTS = 10;
const HOUR_MS = 3_600_000;

export const punchRoutes = resource('attendance', (route) => {
  route.post(
    '/v1/attendance/punches',
    {
      who,
      body: Punch,
      answer: PunchAnswer,
      // One attempt sends a picture after the other under the same id, until somebody is known.
      secretAnswer: true,
      prepare: lookAt,
    },
    (call) => {
      const { db, body, now, ready: look } = call;
      const before = db.first(punches, { client_event_id: body.client_event_id });
      if (before) return takenBefore(db, before);
      if (body.sent_at) return bookWaited(call, look);

      const { outlet_id } = call.caller.device!;
      if (!db.get(outlets, outlet_id).modules?.includes('absensi')) refuse(409, 'module_off');
      if (body.kind.startsWith('break') && !attendanceSettingsOf(db, outlet_id).has_breaks) {
        refuse(409, 'breaks_off');
      }
      if (body.confirm_token) return take(call, confirmed(call), body.confirm_kind ?? body.kind);
      if (look && 'trouble' in look) {
        if (look.trouble === 'busy') refuse(503, 'face_busy');
        if (look.trouble === 'invalid_image') refuse(422, 'invalid_image');
        return { status: 'not_recognised' as const, reason: look.trouble };
      }
      const person = whoIs(db, body.employee_id, look);
      if (!person) return { status: 'not_recognised' as const, reason: 'no_match' as const };

      const intent = intentOf(body.kind, lastWork(db, person, now), {
        outletId: outlet_id,
        now: Date.parse(now),
      });
      const employee = called(person);
      if (intent.kind === 'already_in') return { status: intent.kind, employee, since: intent.since };
      if (intent.kind === 'repeated') {
        return { status: 'duplicate' as const, employee, kind: body.kind, punched_at: intent.at };
      }
      if (intent.kind === 'ask') {
        return { status: 'confirm_intent' as const, employee, confirm_token: tokenFor(call, person.id) };
      }
      return take(call, person, body.kind);
    },
  );

  route.post('/v1/attendance/reports', { who, body: Report }, (call) => {
    const { db, now, caller } = call;
    const { picture, captured_at, sent_at, ...body } = call.body;
    const employee_id = db.get(employees, body.employee_id).id;
    const since = Date.parse(now) - HOUR_MS;
    const recent = db
      .list(staffReports, { employee_id }, { order: '-created_at', limit: MOST_REPORTS })
      .filter(({ created_at }) => Date.parse(created_at) > since);
    if (!sent_at && recent.length === MOST_REPORTS) tooMany('report_rate_limited', HOUR_MS / 1000);
    const { at } = waitedTime({ captured_at, sent_at }, now, earliestOf(db, caller.device!.id));
    db.insert(staffReports, {
      ...body,
      device_id: caller.device!.id,
      outlet_id: placeOf(call),
      happened_at: at,
      picture: picture && readPicture(picture.bytes) ? picture.bytes : null,
    });
    call.publish(null, { kind: 'attendance_changed' });
  });
});

/** Outside of the transaction: it takes a while to find a face. Null where nobody has to be found. */
async function lookAt({ db, body, caller, faces: finder, now }: PunchCall): Promise<Look | null> {
  if (body.confirm_token || db.first(punches, { client_event_id: body.client_event_id })) return null;
  if (!body.sent_at) countStill(caller.device!.id, Date.parse(now));
  const bytes = body.picture?.bytes;
  if (!bytes) return { trouble: 'invalid_image' };
  // Live, whoever has an enrolled face is asked to look into the camera instead.
  const isNeeded = body.employee_id
    ? body.sent_at !== undefined && db.find(faces, body.employee_id) !== undefined
    : db.list(faces, {}, { limit: 1 }).length > 0;
  if (isNeeded) return finder.look(bytes);
  return readPicture(bytes) ? null : { trouble: 'invalid_image' };
}

/** The person on the picture, or who has tapped their own name, since no camera knows them. */
function whoIs(db: Db, named: string | undefined, look: Look | null, at?: string): EmployeeRow | null {
  const person = db.find(employees, named);
  if (person) {
    if (db.find(faces, person.id)) refuse(422, 'face_needed');
    return person.archived_at ? null : person;
  }
  if (!look || !('numbers' in look)) return null;
  // Whoever has left since worked there when a till without a connection saw them.
  const worked = ({ archived_at }: EmployeeRow) => !archived_at || (at !== undefined && archived_at > at);
  const working = new Map(db.list(employees).flatMap((one) => (worked(one) ? [[one.id, one]] : [])));
  const known = db.list(faces).filter(({ id }) => working.has(id));
  return working.get(personOf(look.numbers, known) ?? '') ?? null;
}

const called = ({ id, name, nickname }: EmployeeRow) => ({ id, name, ...(nickname && { nickname }) });

/** Since the day before yesterday, which is as long as anybody works at a stretch. */
const lastWork = (db: Db, { id }: EmployeeRow, now: string) =>
  sessionsOf(readPunchLog(db, now, now), id, now).at(-1);

function take(call: PunchCall, person: EmployeeRow, kind: PunchKind): PunchAnswer {
  const { db, now } = call;
  record(call, { person, kind, at: now, flags: [] });
  const accepted = { status: 'accepted', employee: called(person), kind, punched_at: now } as const;
  return kind === 'out' ? { ...accepted, ...workedToday(db, person, now) } : accepted;
}

/** On the day on which the last work began, perhaps with a break of some hours between two shifts. */
function workedToday(db: Db, person: EmployeeRow, now: string) {
  const works = sessionsOf(readPunchLog(db, now, now), person.id, now);
  const today = works.filter(({ businessDate }) => businessDate === works.at(-1)?.businessDate);
  if (today.some(({ open }) => open.some(({ flag }) => flag === 'half_break'))) return { lacks_break: true };
  return { worked_minutes_today: today.reduce((sum, { workedMinutes }) => sum + workedMinutes, 0) };
}

/** It has happened, whatever anybody thinks of it by now: the time is what matters. */
function bookWaited(call: PunchCall, look: Look | null): PunchAnswer {
  const { db, body, now, caller } = call;
  if (look && 'trouble' in look && look.trouble === 'busy') refuse(503, 'face_busy');
  const named = db.find(employees, body.employee_id);
  const { at, isDoubtful } = waitedTime(body, now, earliestOf(db, caller.device!.id));
  // By its own clock nobody sees that somebody had set that back.
  const isBelieved = !isDoubtful && mayArriveNow(db, call.till, at, now);
  const seen = whoIs(db, undefined, look, at);
  // Where the camera knows whoever was named, the picture has to be theirs.
  const isNamed = named && (!db.find(faces, named.id) || seen?.id === named.id);
  const person = named ? (isNamed ? named : null) : seen;
  const flags = ['queued_offline', ...(isBelieved ? [] : ['time_gap_review'])];
  const isPicture = !(look && 'trouble' in look && look.trouble === 'invalid_image');
  record(call, { person, kind: body.kind, at, flags, isPicture });
  return person
    ? { status: 'accepted', employee: called(person), kind: body.kind, punched_at: at }
    : { status: 'unmatched' };
}

function record(
  call: PunchCall,
  punch: {
    person: EmployeeRow | null;
    kind: PunchKind;
    at: string;
    flags: string[];
    isPicture?: boolean;
  },
): void {
  const { db, body, caller } = call;
  const picture = punch.isPicture === false ? null : (body.picture?.bytes ?? null);
  db.insert(punches, {
    client_event_id: body.client_event_id,
    surface: body.surface,
    type: 'image/jpeg',
    device_id: caller.device!.id,
    outlet_id: placeOf(call),
    happened_at: punch.at,
    kind: punch.kind,
    employee_id: punch.person?.id,
    known_by: body.employee_id ? 'name' : 'face',
    picture,
    has_photo: picture !== null,
    queued: body.sent_at !== undefined,
    flags: punch.flags,
  });
  call.publish(null, { kind: 'attendance_changed' });
}

/** The till may have moved to another outlet before it could send. */
function placeOf({ db, caller, body }: BusinessCall & { body: { outlet_id?: string | undefined } }): string {
  const then = db.find(outlets, body.outlet_id);
  return then ? then.id : caller.device!.outlet_id;
}

function takenBefore(db: Db, { employee_id, kind, happened_at }: PunchRow): PunchAnswer {
  const person = db.find(employees, employee_id);
  return {
    status: 'duplicate',
    ...(person && { employee: called(person), kind: kind as PunchKind, punched_at: happened_at }),
  };
}

/** So long may somebody think about what they meant. */
const ANSWER_MS = 2 * 60_000;

const proofOf = ({ hasher }: Call, ...about: string[]) => hasher.findable(about.join(' '));

function tokenFor(call: PunchCall, employeeId: string): string {
  const until = String(Date.parse(call.now) + ANSWER_MS);
  return [employeeId, until, proofOf(call, call.body.client_event_id, employeeId, until)].join(' ');
}

/** Whom the camera has known a moment ago. */
function confirmed(call: PunchCall): EmployeeRow {
  const { db, body, now } = call;
  const [employeeId = '', until = '', proof] = body.confirm_token!.split(' ');
  const isOurs = proof === proofOf(call, body.client_event_id, employeeId, until);
  const person = isOurs && Number(until) > Date.parse(now) ? db.find(employees, employeeId) : undefined;
  return person ?? refuse(409, 'confirm_expired');
}
