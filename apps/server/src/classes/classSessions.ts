import {
  KelasSessionAnswer,
  KelasSessionChange,
  KelasSessionList,
  KelasSessionQuery,
} from '@meradin/wire/classes/classes';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { promoteWaiting, setPlace } from './places.ts';
import { isTaken } from './planClasses.ts';
import { classEnrolments, classSessions, sessionOf } from './rows.ts';
import { tellPlaces } from './tellPlaces.ts';

const path = '/v1/class-sessions';
const one = `${path}/:class_session_id`;
const answer = KelasSessionAnswer;
const tells = 'kelas_changed';

export const classSessionRoutes = resource('class_sessions', (route) => {
  route.get(
    path,
    { who: { canWithPin: 'kelas.attendance.record' }, query: KelasSessionQuery, answer: KelasSessionList },
    ({ db, query }) => {
      const outlet = db.get(outlets, query.outlet_id).id;
      const { from, to } = query;
      const found = db.select<{ id: string }>(
        `SELECT id FROM class_sessions WHERE outlet_id = :outlet AND date >= :from AND date <= :to
         ORDER BY starts_at, name`,
        { outlet, from, to },
      );
      return { sessions: found.map(({ id }) => sessionOf(db, db.get(classSessions, id))) };
    },
  );

  const who = { can: 'kelas.session.manage' } as const;
  route.patch(one, { who, body: KelasSessionChange, answer, tells }, (call) => {
    const { db, params, body, now } = call;
    const { expected_version, ...change } = body;
    const session = db.get(classSessions, params.class_session_id);
    if (session.version !== expected_version) refuse(409, 'class_changed');
    const { instructor_staff_id } = change;
    const outletId = session.outlet_id;
    if (instructor_staff_id) {
      if (db.find(serviceStaff, instructor_staff_id)?.outlet_id !== outletId) refuse(404, 'not_found');
      const { id: except, starts_at, ends_at } = session;
      if (isTaken(db, { outletId, now, except, instructor_staff_id, starts_at, ends_at })) {
        refuse(409, 'class_instructor_busy');
      }
    }
    const version = session.version + 1;
    const conflicted = instructor_staff_id === undefined && session.conflicted;
    const changed = db.update(classSessions, session.id, { ...change, version, conflicted });
    promoteWaiting(call, changed);
    return { session: sessionOf(db, changed) };
  });

  route.post(`${one}/call-off`, { who, answer, tells }, (call) => {
    const { db, params, now, user } = call;
    const session = db.update(classSessions, params.class_session_id, { status: 'cancelled' });
    const places = db
      .list(classEnrolments, { class_session_id: session.id })
      .filter(({ status }) => status === 'booked' || status === 'waitlist')
      .map((place) => setPlace(db, place, { status: 'cancelled_by_shop', status_at: now }, user.id));
    tellPlaces(call, session, places, 'cancelled');
    return { session: sessionOf(db, session) };
  });
});
