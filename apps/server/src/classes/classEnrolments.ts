import { kelasAttendMatch, kelasCancelOutcome } from '@meradin/domain/classes/classRules';
import { CancelKelasEnrolment, KelasMark, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { tillTime } from '../core/tillTime.ts';
import { customers } from '../customers/rows.ts';
import { memberships } from '../membership/rows.ts';
import { paketLots } from '../packs/rows.ts';
import { classSettingsOf } from './classSettings.ts';
import { covers, promoteWaiting, setPlace, takenOf } from './places.ts';
import { classEnrolments, classSessions, type EnrolmentRow, type SessionRow } from './rows.ts';

const path = '/v1/class-sessions/:class_session_id';
const tells = 'kelas_changed';

export const classEnrolmentRoutes = resource('class_enrolments', (route) => {
  const who = { canWithPin: 'kelas.enrolment.manage' } as const;
  route.post(`${path}/enrolments`, { who, fromQueue: true, body: NewKelasEnrolment, tells }, (call) => {
    enrol(call, call.db.get(classSessions, call.params.class_session_id), call.body);
  });

  route.post(
    `${path}/enrolments/:enrolment_id/cancel`,
    { who, fromQueue: true, body: CancelKelasEnrolment, tells },
    (call) => {
      const { db, params, body, now, user } = call;
      const place = db.get(classEnrolments, params.enrolment_id);
      const session = db.get(classSessions, place.class_session_id);
      if (!['booked', 'waitlist'].includes(place.status)) return;
      const at = tillTime(body.at, now);
      const status =
        place.status === 'waitlist'
          ? 'cancelled'
          : kelasCancelOutcome(at, session.starts_at, session.late_cancel_min);
      setPlace(db, place, { status, status_at: at }, user.id);
      promoteWaiting(call, session);
    },
  );

  route.post(
    `${path}/attendance`,
    { who: { canWithPin: 'kelas.attendance.record' }, fromQueue: true, body: KelasMark, tells },
    (call) => {
      const { db, params, body, now, user } = call;
      const session = db.get(classSessions, params.class_session_id);
      const place =
        db.find(classEnrolments, body.enrolment_id) ??
        (body.walk_in ? enrol(call, session, { ...body.walk_in, over_capacity: true }) : null) ??
        refuse(404, 'not_found');
      const status_at = tillTime(body.at, now);
      // Two tills mark the same class: what was decided last holds, whichever arrives first.
      if (place.status_at > status_at && place.status !== 'booked') return;
      setPlace(db, place, { status: body.mark, status_at }, user.id);
    },
  );
});

/** The place that somebody has in this class already stays theirs. */
function enrol(
  { db, now, isFromQueue, user }: BusinessCall,
  session: SessionRow,
  body: NewKelasEnrolment,
): EnrolmentRow {
  const { id, customer_id = null, guest_name = '' } = body;
  // Whoever has tried a class before pays for it.
  const access = body.access === 'trial' && !mayTry(db, session, customer_id) ? 'drop_in' : body.access;
  const places = db.list(classEnrolments, { class_session_id: session.id });
  const own = places.find(
    (place) =>
      place.id === id ||
      (customer_id !== null &&
        place.customer_id === customer_id &&
        ['booked', 'waitlist', 'attended'].includes(place.status)),
  );
  if (own && (own.status !== 'waitlist' || body.waitlist)) return own;
  if (customer_id) db.get(customers, customer_id);
  const isFull = session.capacity > 0 && takenOf(places) >= session.capacity;
  if (!isFromQueue) {
    if (session.status === 'cancelled') refuse(409, 'class_called_off');
    if (!isPaidAhead(db, session, body)) refuse(422, 'class_access_invalid');
  }
  // Two tills may give away the last place: whoever comes second waits.
  const waits = body.waitlist || (isFull && !body.over_capacity);
  const status = session.status === 'cancelled' ? 'cancelled_by_shop' : waits ? 'waitlist' : 'booked';
  const status_at = tillTime(body.at, now);
  if (own) return setPlace(db, own, { status, status_at }, user.id);
  return db.insert(classEnrolments, {
    ...{ id, outlet_id: session.outlet_id, class_session_id: session.id, customer_id, guest_name, access },
    ...{ status, status_at, membership_id: body.membership_id ?? null, lot_id: body.lot_id ?? null },
  });
}

function isPaidAhead(
  db: Db,
  session: SessionRow,
  { access, customer_id, ...by }: NewKelasEnrolment,
): boolean {
  if (access === 'member') {
    const membership = by.membership_id ? db.find(memberships, by.membership_id) : undefined;
    return membership !== undefined && membership.customer_id === customer_id;
  }
  if (access !== 'paket') return true;
  const lot = by.lot_id ? db.find(paketLots, by.lot_id) : undefined;
  return (
    lot !== undefined &&
    lot.status === 'active' &&
    (lot.customer_id === null || lot.customer_id === customer_id) &&
    covers(lot, session)
  );
}

function mayTry(db: Db, { template_id, trial_allowed }: SessionRow, customer_id: string | null): boolean {
  const earlier = customer_id ? db.list(classEnrolments, { customer_id, access: 'trial' }) : [];
  return (
    trial_allowed &&
    !earlier.some(
      ({ status, class_session_id }) =>
        !status.startsWith('cancelled') &&
        db.find(classSessions, class_session_id)?.template_id === template_id,
    )
  );
}

/** Whoever comes through the door for a class has come to it. */
export function attendOnCheckin(
  { db, user, publish }: BusinessCall,
  { outlet_id, customer_id, at }: { outlet_id: string; customer_id: string; at: string },
): void {
  const rules = classSettingsOf(db, outlet_id);
  if (!rules.checkin_marks_attendance) return;
  const places = db.list(classEnrolments, { customer_id, outlet_id, status: 'booked' }).map((place) => {
    const { starts_at, ends_at } = db.get(classSessions, place.class_session_id);
    return { enrolmentId: place.id, startsAt: starts_at, endsAt: ends_at, status: place.status };
  });
  const match = kelasAttendMatch(at, places, rules.auto_attend_window_min);
  if (!match) return;
  setPlace(db, { id: match.enrolmentId }, { status: 'attended', status_at: at }, user.id);
  publish(outlet_id, { kind: 'kelas_changed' });
}
