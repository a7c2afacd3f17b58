/*
 * Gives people places in classes and changes them: enrolling, cancelling, moving, marking
 * attendance, and ticking a class when its customer checks in. Requests made live are checked and
 * refused where they break a rule, whereas those out of a till's queue are mostly taken as done,
 * with `missed` recording what went wrong. Where a place is given up, its new status is stored
 * first and `promoteWaiting` called afterwards. Enrolling and moving end in `payWithEarlier`.
 */
import { classMembership } from '@meradin/domain/classes/classMembership';
import {
  kelasAttendMatch,
  kelasCancelOutcome,
  makeupFault,
  opensClass,
  ownPlace,
} from '@meradin/domain/classes/classRules';
import {
  CancelKelasEnrolment,
  KelasMark,
  KelasTrial,
  KelasTrialQuery,
  MoveKelasEnrolment,
  NewKelasEnrolment,
} from '@meradin/wire/classes/classes';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { memberships } from '../membership/rows.ts';
import { paketLots } from '../packs/rows.ts';
import { classSettingsOf } from './classSettings.ts';
import { paidAtCounter } from './paidAtCounter.ts';
import { payWithEarlier } from './payPlaces.ts';
import { covers, promoteWaiting, setPlace, takenOf } from './places.ts';
import { classEnrolments, classSessions, type EnrolmentRow, type SessionRow } from './rows.ts';

const path = '/v1/class-sessions/:class_session_id';
const tells = 'kelas_changed';

export const classEnrolmentRoutes = resource('class_enrolments', (route) => {
  const who = { canWithPin: 'kelas.enrolment.manage' } as const;
  route.get(
    `${path}/trial`,
    { who, query: KelasTrialQuery, answer: KelasTrial },
    ({ db, params, query, now }) => ({
      may_try: mayTry(db, db.get(classSessions, params.class_session_id), query.customer_id, now),
    }),
  );

  route.post(`${path}/enrolments`, { who, fromQueue: true, body: NewKelasEnrolment, tells }, (call) => {
    enrol(call, call.db.get(classSessions, call.params.class_session_id), call.body);
  });

  route.post(
    `${path}/enrolments/:enrolment_id/cancel`,
    { who, fromQueue: true, body: CancelKelasEnrolment, tells },
    (call) => {
      const { db, params, body, user } = call;
      const place = db.get(classEnrolments, params.enrolment_id);
      const session = db.get(classSessions, place.class_session_id);
      // A place that is settled some other way is left alone without an error, so cancelling twice
      // does no harm to the first outcome.
      if (!['booked', 'waitlist'].includes(place.status) && !place.is_concluded) return;
      const at = happenedAt(call, body.at);
      // Leaving the waiting list is never late. For a place that was held, the moment of
      // cancelling is weighed against the start of the class and its limit for late cancelling, so
      // a queued request counts from when it happened.
      const status =
        place.status === 'waitlist'
          ? 'cancelled'
          : kelasCancelOutcome(at, session.starts_at, session.late_cancel_min);
      setPlace(db, place, { status, status_at: at }, user.id);
      // Has to follow the change of status, or the place given up would still look taken.
      promoteWaiting(call, session);
    },
  );

  route.post(`${path}/enrolments/:enrolment_id/move`, { who, body: MoveKelasEnrolment, tells }, (call) => {
    const { db, params, now } = call;
    const place = db.get(classEnrolments, params.enrolment_id);
    const before = db.get(classSessions, place.class_session_id);
    const session = db.get(classSessions, params.class_session_id);
    if (session.id === before.id) return;
    const places = db.list(classEnrolments, { class_session_id: session.id });
    // Guests have no customer id and are therefore not recognised as being there already.
    const isThere = places.some(
      (other) => other.customer_id !== null && other.customer_id === place.customer_id && isStanding(other),
    );
    // A capacity of 0 means no limit.
    const isFull = session.capacity > 0 && takenOf(places) >= session.capacity;
    const isOpen = session.status === 'scheduled' && session.starts_at > now;
    if (!['booked', 'waitlist'].includes(place.status) || isThere || !isOpen) refuse(409, 'class_changed');
    // A move stays within the same class item, because the row keeps its access, membership and
    // lot.
    if (session.class_item_id !== before.class_item_id) refuse(422, 'class_access_invalid');
    if (isFull) refuse(409, 'class_full');
    // The same row goes over to the other class, so its id stays valid. Somebody who was waiting
    // becomes booked by the move, as there is room.
    const change = {
      class_session_id: session.id,
      status: 'booked',
      status_at: now,
      reminded_at: null,
    } as const;
    payWithEarlier(call, db.update(classEnrolments, place.id, change));
    // It is the class left behind that has room now, not the one moved to.
    promoteWaiting(call, before);
  });

  route.post(
    `${path}/attendance`,
    { who: { canWithPin: 'kelas.attendance.record' }, fromQueue: true, body: KelasMark, tells },
    (call) => {
      const { db, params, body, user, isFromQueue } = call;
      const session = db.get(classSessions, params.class_session_id);
      // A known place comes first. Failing that, a walk-in is enrolled on the spot, with
      // `over_capacity` so that a full class doesn't put somebody who is standing there on the
      // waiting list.
      const place =
        db.find(classEnrolments, body.enrolment_id) ??
        (body.walk_in ? enrol(call, session, { ...body.walk_in, over_capacity: true }) : null) ??
        refuse(404, 'not_found');
      // Nobody comes to a class that was called off, whatever a till without a connection has marked.
      if (session.status !== 'scheduled') {
        // Out of a queue, an attended mark is kept as `missed` on the place, whose status stays
        // untouched; other marks are dropped.
        if (!isFromQueue) refuse(409, 'class_called_off');
        if (body.mark === 'attended') db.update(classEnrolments, place.id, { missed: 'called_off' });
        return;
      }
      // If a mark made at 10:05 is stored and one made at 10:02 arrives afterwards, the later
      // arrival is ignored. A place that is still booked, or was concluded, takes the mark
      // whatever its time.
      const status_at = happenedAt(call, body.at);
      // Two tills mark the same class: what was decided last holds, whichever arrives first.
      if (place.status_at > status_at && place.status !== 'booked' && !place.is_concluded) return;
      setPlace(db, place, { status: body.mark, status_at }, user.id);
      // Being excused frees the place for somebody waiting. Taking that back removes the ground
      // for a make-up lesson, so those still ahead are cancelled.
      if (body.mark === 'excused') promoteWaiting(call, session);
      else if (place.status === 'excused') dropMakeups(call, place);
    },
  );
});

function enrol(call: BusinessCall, session: SessionRow, body: NewKelasEnrolment): EnrolmentRow {
  // Payment is tried for a place found again as well as for a new one.
  const place = placeFor(call, session, body);
  payWithEarlier(call, place);
  return place;
}

/** The place that somebody has in this class already stays theirs. */
function placeFor(call: BusinessCall, session: SessionRow, body: NewKelasEnrolment): EnrolmentRow {
  const { db, isFromQueue, user } = call;
  const { id, customer_id = null, guest_name = '' } = body;
  const places = db.list(classEnrolments, { class_session_id: session.id });
  const { own, isIn } = ownPlace(places, body);
  if (own && isIn) return own;
  // The id sent may belong to a place that isn't theirs in this class, such as one moved to
  // another class since. A queued request gets that row back instead of a second one under the
  // same id; a live one is told that things have changed.
  const moved = own ? undefined : db.find(classEnrolments, id);
  if (moved) return isFromQueue ? moved : refuse(422, 'class_changed');
  if (customer_id) db.get(customers, customer_id);
  const isFull = session.capacity > 0 && takenOf(places) >= session.capacity;
  const access = accessOf(call, session, body);
  // Nothing in here applies to a queue, where the enrolment has already taken place at a till. A
  // trial that isn't due passes even live: it has no access and is stored as a drop-in further
  // down.
  if (!isFromQueue) {
    if (session.status !== 'scheduled') refuse(409, 'class_called_off');
    if (body.access === 'kursus') refuseMakeup(db, session, body);
    else if (!access && body.access !== 'trial') refuse(422, 'class_access_invalid');
  }
  // Two tills may give away the last place. Who was told so at the counter has it, and has gone home.
  const isOver = isFull && !body.waitlist && !body.over_capacity;
  // In a class of 10 with 10 taken, a live request waits, a queued one is booked with `missed`
  // 'full', and one with `over_capacity` is booked without that note. If the class was called off,
  // this outweighs all of it.
  const isOff = session.status !== 'scheduled';
  const waits = body.waitlist || (isOver && !isFromQueue);
  const status = isOff ? 'cancelled_by_shop' : waits ? 'waitlist' : 'booked';
  const missed = isOff ? 'called_off' : isOver && isFromQueue ? 'full' : null;
  const status_at = happenedAt(call, body.at);
  // Somebody who had given up their place gets the same row back, so a person doesn't end up with
  // two in one class.
  if (own) return setPlace(db, own, { status, status_at, missed }, user.id);
  return db.insert(classEnrolments, {
    id,
    outlet_id: session.outlet_id,
    class_session_id: session.id,
    customer_id,
    guest_name,
    // Whoever has a place that nothing pays for owes it.
    ...(access ?? { access: 'drop_in', membership_id: null, lot_id: null }),
    status,
    status_at,
    created_at: status_at,
    missed,
    makeup_of: body.makeup_of,
  });
}

/** Whoever has told that they can't come to a lesson of their course may come to one other instead. */
function refuseMakeup(db: Db, session: SessionRow, { makeup_of, customer_id }: NewKelasEnrolment): void {
  // The lesson missed must belong to the same customer and still be marked excused.
  const missed = db.find(classEnrolments, makeup_of);
  if (!missed || missed.customer_id !== customer_id || missed.status !== 'excused') {
    refuse(422, 'kursus_makeup_invalid', { reason: 'not_excused' });
  }
  const lesson = db.get(classSessions, missed.class_session_id);
  // Without an item, a membership plan or a number of days the allowance is 0, and so it is for a
  // lesson that wasn't attended under a course.
  const days = db.find(items, lesson.class_item_id)?.member?.makeup_days ?? 0;
  // An earlier make-up uses up the chance unless it was cancelled; one on the waiting list counts
  // as well.
  const isRepeated = db.list(classEnrolments, { makeup_of: missed.id }).some(isStanding);
  const reason =
    makeupFault(lesson, session, missed.access === 'kursus' ? days : 0) ?? (isRepeated ? 'repeat' : null);
  if (reason) refuse(422, 'kursus_makeup_invalid', { reason });
}

/**
 * Covers 'cancelled' and 'cancelled_by_shop' alike. Waiting, excused and attended places all count
 * as standing.
 */
const isStanding = ({ status }: EnrolmentRow): boolean => !status.startsWith('cancelled');

/** They come after all. */
function dropMakeups(call: BusinessCall, { id: makeup_of }: EnrolmentRow): void {
  const { db, now, user } = call;
  // A make-up that has been attended or marked otherwise stays as it is. Each one cancelled may
  // let somebody waiting into its own class.
  for (const place of db.list(classEnrolments, { makeup_of })) {
    if (!['booked', 'waitlist'].includes(place.status)) continue;
    setPlace(db, place, { status: 'cancelled', status_at: now }, user.id);
    promoteWaiting(call, db.get(classSessions, place.class_session_id));
  }
}

type Access = Pick<EnrolmentRow, 'access' | 'membership_id' | 'lot_id'>;

/** What pays for the place. Null: nothing of what was named, which somebody else may have ended or own. */
function accessOf(call: BusinessCall, session: SessionRow, body: NewKelasEnrolment): Access | null {
  const { db, isFromQueue } = call;
  const { access, customer_id = null } = body;
  // Drop-ins and courses get this back unchanged, with neither a membership nor a lot to draw on.
  const by = { access, membership_id: null, lot_id: null };
  if (access === 'member') {
    // The membership has to open the class on the day it is held, not on the day of enrolling. If
    // the id named isn't among those that do, a queued request falls back on the first that does,
    // while a live one gets null.
    const opening = db
      .list(memberships, { customer_id })
      .filter((row) => opensClass(classMembership(row, session.date), session.class_item_id));
    // A till names what it has sold itself by an id of its own.
    const own = opening.find(({ id }) => id === body.membership_id) ?? (isFromQueue ? opening[0] : undefined);
    return customer_id && own ? { ...by, membership_id: own.id } : null;
  }
  if (access === 'paket') {
    // A lot without a customer can be used by whoever names it; one with a customer is for that
    // customer alone. It must also be active and cover this class.
    const lot = db.find(paketLots, body.lot_id);
    const isTheirs = lot && (lot.customer_id === null || lot.customer_id === customer_id);
    return isTheirs && lot.status === 'active' && covers(lot, session) ? { ...by, lot_id: lot.id } : null;
  }
  // Whoever has tried a class before pays for it.
  return access === 'trial' && !mayTry(db, session, customer_id, happenedAt(call, body.at)) ? null : by;
}

function mayTry(db: Db, session: SessionRow, customer_id: string | null, at: string): boolean {
  const { template_id, trial_allowed, outlet_id } = session;
  // Without a customer there is no history to look into, so an earlier trial can't count against a
  // guest.
  const earlier = customer_id ? db.list(classEnrolments, { customer_id, outlet_id, access: 'trial' }) : [];
  // With the scope 'class', a trial counts against sessions of the same template alone, so
  // somebody may try two different classes. Otherwise one trial at the outlet is enough to end it.
  // Cancelled trials don't count.
  const isOncePerClass = classSettingsOf(db, outlet_id).trial_scope === 'class';
  return (
    trial_allowed &&
    paidAtCounter(db, session, customer_id, at).length === 0 &&
    !earlier.some(
      ({ status, class_session_id }) =>
        !status.startsWith('cancelled') &&
        (!isOncePerClass || db.find(classSessions, class_session_id)?.template_id === template_id),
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
  // A no-show that was concluded can still be put right by a check-in. It is handed to the
  // matching as 'booked', like the others, so that it is considered on the same terms.
  const places = db
    .list(classEnrolments, { customer_id, outlet_id, status: ['booked', 'no_show'] })
    .filter(({ status, is_concluded }) => status === 'booked' || is_concluded)
    .map((place) => {
      const { starts_at, ends_at } = db.get(classSessions, place.class_session_id);
      return { enrolmentId: place.id, startsAt: starts_at, endsAt: ends_at, status: 'booked' };
    });
  const match = kelasAttendMatch(at, places, rules.auto_attend_window_min);
  if (!match) return;
  // The moment of the check-in becomes `status_at`, which is how `leaveAfterCheckin` finds this
  // place again.
  setPlace(db, { id: match.enrolmentId }, { status: 'attended', status_at: at }, user.id);
  publish(outlet_id, { kind: 'kelas_changed' });
}

/** Nobody came after all: the class that the door had ticked is still to come. */
export function leaveAfterCheckin(
  { db, user, now, publish }: BusinessCall,
  { outlet_id, customer_id, at }: { outlet_id: string; customer_id: string; at: string },
): void {
  // Matches the exact moment of the check-in, so an attendance recorded at another time stays. The
  // caller must pass the same `at` as when the customer came in.
  const ticked = db.list(classEnrolments, { customer_id, outlet_id, status: 'attended', status_at: at });
  for (const place of ticked) setPlace(db, place, { status: 'booked', status_at: now }, user.id);
  if (ticked.length > 0) publish(outlet_id, { kind: 'kelas_changed' });
}
