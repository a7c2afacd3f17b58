/*
 * Lists the classes of an outlet and lets a manager change one, call it off or hold it after all.
 * Each route answers with the session as sessionOf builds it after the change. Calling off writes
 * the former state of each place it ends into before_off, and calling on reads it back from there,
 * so the two have to stay in step. Whenever places may have become free, promoteWaiting runs after
 * the session is stored.
 */
import {
  KelasSessionAnswer,
  KelasSessionChange,
  KelasSessionList,
  KelasSessionQuery,
} from '@meradin/wire/classes/classes';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { payersNow } from './payers.ts';
import { promoteWaiting, setPlace, takenOf } from './places.ts';
import { isTaken } from './planClasses.ts';
import { classEnrolments, classSessions, type SessionRow } from './rows.ts';
import { seatCourse } from './seatCourses.ts';
import { sessionOf } from './sessionOf.ts';
import { tellPlaces } from './tellPlaces.ts';

const path = '/v1/class-sessions';
const one = `${path}/:class_session_id`;
const answer = KelasSessionAnswer;
const tells = 'kelas_changed';

export const classSessionRoutes = resource('class_sessions', (route) => {
  route.get(
    path,
    { who: { canWithPin: 'kelas.attendance.record' }, query: KelasSessionQuery, answer: KelasSessionList },
    ({ db, query, now }) => {
      const outlet = db.get(outlets, query.outlet_id).id;
      const { from, to } = query;
      const found = db.where(
        classSessions,
        `outlet_id = :outlet AND date >= :from AND date <= :to AND status != 'removed'
         ORDER BY starts_at, name`,
        { outlet, from, to },
      );
      // Made once and shared by the sessions of the list.
      const payerOf = payersNow(db, now);
      return { sessions: found.map((session) => sessionOf(db, session, payerOf)) };
    },
  );

  const who = { can: 'kelas.session.manage' } as const;
  route.patch(one, { who, body: KelasSessionChange, answer, tells }, (call) => {
    const { db, params, body, now } = call;
    // What is left in change is written to the row as it is, so fields that only steer the request
    // are taken out here.
    const { expected_version, confirm_over, client_event_id: _, ...change } = body;
    const session = db.get(classSessions, params.class_session_id);
    const { instructor_staff_id, capacity } = change;
    // A change sent again after a lost answer finds its values in place. This has to be asked
    // before the version: the first attempt raised it from 1 to 2, and the repeat still expects 1.
    const isDone =
      (instructor_staff_id === undefined || instructor_staff_id === session.instructor_staff_id) &&
      (capacity === undefined || capacity === session.capacity);
    if (isDone) return { session: sessionOf(db, session, payersNow(db, now)) };
    if (session.version !== expected_version || session.status === 'removed') refuse(409, 'class_changed');
    const booked = takenOf(db.list(classEnrolments, { class_session_id: session.id }));
    // A capacity of 0 means no limit and asks nothing. Going from 3 to 1 with 2 booked is refused
    // with booked 2 and over 1, until confirm_over is sent.
    if (capacity && capacity < session.capacity && capacity < booked && !confirm_over) {
      refuse(409, 'class_capacity_confirm', { booked, over: booked - capacity });
    }
    const outletId = session.outlet_id;
    // Taking the instructor away with null needs neither check.
    if (instructor_staff_id) {
      if (db.find(serviceStaff, instructor_staff_id)?.outlet_id !== outletId) refuse(404, 'not_found');
      const { id: except, starts_at, ends_at } = session;
      if (isTaken(db, { outletId, now, except, instructor_staff_id, starts_at, ends_at })) {
        refuse(409, 'class_instructor_busy');
      }
    }
    const version = session.version + 1;
    // Whoever is named now has just been checked for that time, so the old clash no longer holds.
    // Without a new choice it stays.
    const conflicted = instructor_staff_id === undefined && session.conflicted;
    const changed = db.update(classSessions, session.id, { ...change, version, conflicted });
    // Needs the changed row, as a higher capacity may have made room.
    promoteWaiting(call, changed);
    return { session: sessionOf(db, changed, payersNow(db, now)) };
  });

  // Called off a second time, it finds no place in the states it ends, so the saved before_off
  // isn't overwritten.
  route.post(`${one}/call-off`, { who, answer, tells }, (call) => {
    const { db, params, now, user } = call;
    const { id, status } = db.get(classSessions, params.class_session_id);
    // An older list has it still. Called off, it would stand in the timetable again.
    if (status === 'removed') refuse(409, 'class_changed');
    const session = db.update(classSessions, id, { status: 'cancelled' });
    const places = db.list(classEnrolments, { class_session_id: session.id });
    const end = (ended: readonly string[], status: 'cancelled' | 'cancelled_by_shop') =>
      places
        .filter((place) => ended.includes(place.status))
        .map((place) => {
          // Saved together, so that calling on can bring back the state and the time it dates
          // from.
          const before_off = { status: place.status, status_at: place.status_at };
          return setPlace(db, place, { status, status_at: now, before_off }, user.id);
        });
    // Nobody loses a session for a class that wasn't held, ticked or cancelled too late as they may be.
    end(['late_cancelled'], 'cancelled');
    // Only these are told. Whoever had cancelled too late wasn't coming anyway.
    const coming = end(['booked', 'waitlist', 'attended', 'no_show'], 'cancelled_by_shop');
    tellPlaces(call, session, coming, 'cancelled');
    return { session: sessionOf(db, session, payersNow(db, now)) };
  });

  route.post(`${one}/call-on`, { who, answer, tells }, (call) => {
    const { db, params, now } = call;
    const { id, status, starts_at, version } = db.get(classSessions, params.class_session_id);
    if (status === 'removed' || starts_at <= now) refuse(409, 'class_changed');
    // The version rises only if the class was really off, so a repeated request leaves it alone.
    const session = db.update(classSessions, id, {
      status: 'scheduled',
      version: version + Number(status === 'cancelled'),
    });
    comeAgain(call, session);
    return { session: sessionOf(db, session, payersNow(db, now)) };
  });
});

/** All is as it was before: whoever was sent home comes after all, and hears of it, and who waited still does. */
function comeAgain(call: BusinessCall, session: SessionRow): void {
  const { db, now, user } = call;
  const places = db.list(classEnrolments, { class_session_id: session.id });
  // Clearing before_off keeps a second call-on from restoring the same place again.
  const back = places.flatMap(({ id, before_off }) =>
    before_off ? setPlace(db, { id }, { ...before_off, before_off: null }, user.id) : [],
  );
  // Whoever took a place at a till that didn't know it was off has what is free.
  let taken = takenOf(back);
  // The list was read before the restoring above, so before_off still marks the places already
  // dealt with. With capacity 2 and 1 taken, the first place left over is booked and the next one
  // waits.
  for (const place of places) {
    if (place.status !== 'cancelled_by_shop' || place.before_off) continue;
    const hasRoom = session.capacity === 0 || taken++ < session.capacity;
    back.push(setPlace(db, place, { status: hasRoom ? 'booked' : 'waitlist', status_at: now }, user.id));
  }
  // Somebody may have joined the course meanwhile, or left it.
  seatCourse(db, session, now);
  // Looked up again because seatCourse has run since: a place that is no longer stored hears
  // nothing.
  const coming = back.filter(({ id, status }) => status === 'booked' && db.find(classEnrolments, id));
  tellPlaces(call, session, coming, 'restored');
  // Comes last, when those with an older claim have their places back.
  promoteWaiting(call, session);
}
