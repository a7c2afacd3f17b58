import { addDays } from '@meradin/domain/schedule/businessDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Db } from '../core/store/store.ts';
import type { TimedJob } from '../core/timer.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { clashWith } from '../service/busy.ts';
import { classSettingsOf } from './classSettings.ts';
import { setPlace } from './places.ts';
import {
  classEnrolments,
  classPayments,
  classSessions,
  classTemplates,
  type EnrolmentRow,
  type SessionRow,
  sessionIdOf,
  type TemplateRow,
} from './rows.ts';
import { isSeat, seatCourse } from './seatCourses.ts';

const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;

/** Keeps the classes of the coming weeks ready to be booked. */
export const planComingClasses: TimedJob = {
  name: 'classes of the coming weeks',
  run({ db, now, publish }) {
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const templates = db.list(classTemplates, { outlet_id: outlet.id, archived_at: null });
      const planned = templates.reduce((sum, template) => sum + planClass(db, outlet, template, now), 0);
      if (planned > 0) publish(outlet.id, { kind: 'kelas_changed' });
    }
  },
};

/** Answers how many are new. */
export function planClass(db: Db, outlet: Outlet, template: TemplateRow, now: string): number {
  const today = businessDate(outlet, now);
  const days = classSettingsOf(db, outlet.id).horizon_weeks * 7;
  const last = addDays(today, days);
  const sessions = db.where(classSessions, 'template_id = :template AND date >= :today', {
    template: template.id,
    today,
  });
  const knownOn = new Map(sessions.map((session) => [session.date, session]));
  let planned = 0;
  const { only_on } = template;
  const until = only_on ?? last;
  for (let day = only_on && only_on > today ? only_on : today; day <= until; day = addDays(day, 1)) {
    const weekday = new Date(`${day}T00:00:00Z`).getUTCDay() || 7;
    const known = knownOn.get(day);
    const isHeld = only_on ? day === only_on : template.weekdays.includes(weekday);
    if (!isHeld || isPlanned(known)) continue;
    const starts = startOf(outlet, day, template.start_min);
    const starts_at = new Date(starts).toISOString();
    const ends_at = new Date(starts + template.duration_min * MINUTE_MS).toISOString();
    if (starts_at <= now) continue;
    const { name, class_item_id, instructor_staff_id, capacity, room_label, trial_allowed } = template;
    const { promotes, late_cancel_min, no_show_paket, late_cancel_paket } = template;
    const plan = {
      template_id: template.id,
      outlet_id: outlet.id,
      date: day,
      starts_at,
      ends_at,
      name,
      class_item_id,
      instructor_staff_id,
      capacity,
      room_label,
      trial_allowed,
      promotes,
      late_cancel_min,
      no_show_paket,
      late_cancel_paket,
      status: 'scheduled' as const,
      version: (known?.version ?? 0) + 1,
      conflicted: isTaken(db, { outletId: outlet.id, now, instructor_staff_id, starts_at, ends_at }),
    };
    const id = sessionIdOf(template.id, day);
    const session = known ? db.update(classSessions, id, plan) : db.insert(classSessions, { id, ...plan });
    seatCourse(db, session, now);
    planned++;
  }
  return planned;
}

const isPlanned = (known: SessionRow | undefined): boolean =>
  known !== undefined && known.status !== 'removed';

/** By the clock on the wall of that day: a business that closes after midnight has classes then, too. */
const startOf = (outlet: Outlet, day: string, startMin: number): number =>
  Date.parse(`${day}T00:00:00Z`) + (startMin - utcOffsetOf(outlet)) * MINUTE_MS;

export function isTaken(
  db: Db,
  {
    outletId,
    now,
    except,
    instructor_staff_id,
    starts_at,
    ends_at,
  }: {
    outletId: string;
    now: string;
    except?: string;
    instructor_staff_id: string | null;
    starts_at: string;
    ends_at: string;
  },
): boolean {
  if (!instructor_staff_id) return false;
  const work = { staff_id: instructor_staff_id, from: starts_at, until: ends_at };
  return clashWith(db, [work], { outletId, now, except }) !== undefined;
}

/**
 * Those in which nobody has taken a place. The others stay: somebody counts on them, or has called them off, and would
 * find them planned anew.
 */
export function dropEmptyClasses(db: Db, template_id: string, now: string): SessionRow[] {
  return db.list(classSessions, { template_id, status: 'scheduled' }).filter(({ id, starts_at }) => {
    const places = db.list(classEnrolments, { class_session_id: id });
    // Whoever has cancelled in time counts on nothing, unless their money is still here.
    const isGone = (place: EnrolmentRow) =>
      place.status === 'cancelled' && !db.first(classPayments, { enrolment_id: place.id });
    if (starts_at <= now || !places.every((place) => isSeat(place) || isGone(place))) return false;
    for (const place of places.filter(isSeat)) db.remove(classEnrolments, place.id);
    db.update(classSessions, id, { status: 'removed' });
    return true;
  });
}

/** The classes of a changed plan in place of those before. Who stands in on one day, and how many fit in then, stays. */
export function planAnew(db: Db, outlet: Outlet, before: TemplateRow, after: TemplateRow, now: string): void {
  const dropped = dropEmptyClasses(db, before.id, now);
  planClass(db, outlet, after, now);
  for (const { id, version, capacity, instructor_staff_id } of dropped) {
    const planned = db.find(classSessions, id);
    const standsIn = instructor_staff_id !== before.instructor_staff_id;
    if (!planned || !isPlanned(planned) || (!standsIn && capacity === before.capacity)) continue;
    const { starts_at, ends_at } = planned;
    const work = { outletId: outlet.id, now, except: id, instructor_staff_id, starts_at, ends_at };
    db.update(classSessions, id, {
      version: version + 1,
      ...(capacity !== before.capacity && { capacity }),
      ...(standsIn && { instructor_staff_id, conflicted: isTaken(db, work) }),
    });
  }
}

/** After this, nobody looks any more who was there. */
const TICKING_MS = 30 * MINUTE_MS;

/** Who is absent is said by nobody: it is whoever has no tick in a class where others have one. */
export const noteAbsent: TimedJob = {
  name: 'absent from a class',
  run({ db, now, publish }) {
    const since = new Date(Date.parse(now) - 7 * DAY_MS).toISOString();
    const over = db.select<{ id: string; outlet_id: string }>(
      `SELECT id, outlet_id FROM class_sessions WHERE ends_at < :now AND ends_at > :since AND status = 'scheduled'
        AND EXISTS (SELECT 1 FROM class_enrolments WHERE class_session_id = class_sessions.id AND status = 'booked')
        AND (SELECT MAX(status_at) FROM class_enrolments
          WHERE class_session_id = class_sessions.id AND status = 'attended') < :ticked`,
      { now, since, ticked: new Date(Date.parse(now) - TICKING_MS).toISOString() },
    );
    for (const { id, outlet_id } of over) {
      if (!classSettingsOf(db, outlet_id).auto_no_show) continue;
      for (const place of db.list(classEnrolments, { class_session_id: id, status: 'booked' })) {
        setPlace(db, place, { status: 'no_show', status_at: now }, null);
      }
      publish(outlet_id, { kind: 'kelas_changed' });
    }
  },
};
