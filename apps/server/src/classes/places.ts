/*
 * Changes the status of a place and carries the consequences through: who pays, whether a package
 * session is taken or returned, the correction note and the membership's visits. `setPlace` does
 * this in a fixed order, `promoteWaiting` goes through it, and `payAhead` settles an attended
 * place anew once its payment is gone. A session use is tied to its place by the key `class:` plus
 * the place's id, which is how a second use for the same place is avoided.
 */
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { recountVisits } from '../membership/rows.ts';
import { paketLots } from '../packs/rows.ts';
import { returnSession, standingUse, useSession } from '../packs/useSession.ts';
import { noteCorrection } from './corrections.ts';
import { type Payer, payersNow } from './payers.ts';
import { classEnrolments, classPayments, classSessions, type EnrolmentRow, type SessionRow } from './rows.ts';
import { tellPlaces } from './tellPlaces.ts';

/**
 * The only way to change a place. Once somebody has come, or stayed away, what they have then pays for it: a package loses
 * its session or gets it back, and a membership counts the visit.
 */
export function setPlace(
  db: Db,
  { id }: Pick<EnrolmentRow, 'id'>,
  change: Change<EnrolmentRow>,
  user_id: string | null,
): EnrolmentRow {
  // Read before the update: `payersNow` decides anew only for a place still booked or waiting, and
  // the correction needs the old status.
  const was = db.get(classEnrolments, id);
  const before = was.status;
  const payer = LIVE.includes(change.status ?? before)
    ? {}
    : payersNow(db, change.status_at ?? was.status_at)(was);
  // Absent without a user means that nobody marked it by hand; the session's end then serves as
  // the time of use.
  const is_concluded = change.status === 'no_show' && user_id === null;
  // `change` is spread after `payer`, so a payer given by the caller wins over the computed one.
  const place = db.update(classEnrolments, id, { ...payer, ...change, is_concluded });
  const session = db.get(classSessions, place.class_session_id);
  const usedBy = `class:${id}`;
  const takesSession = () => standingUse(db, usedBy) !== undefined;
  const isUsed = takesSession();
  const by = { at: is_concluded ? session.ends_at : place.status_at, user_id };
  // Going from absent to attended takes a session if none was taken; when one stands already, it
  // is kept or returned, not doubled.
  if (!isUsed) takeSession(db, place, by);
  else if (!usesSession(place, session)) returnSession(db, usedBy, by);
  const after = { status: place.status, isUsed: takesSession() };
  noteCorrection(db, session, { status: before, isUsed }, after);
  if (place.status !== before && place.customer_id) recountVisits(db, place.customer_id, place.status_at);
  return place;
}

/** The payment for a place is gone: what they have pays for it, as it did when they came. */
export function payAhead(
  db: Db,
  id: string,
  before: Payer,
  by: { at: string; user_id: string | null },
): void {
  const place = db.find(classEnrolments, id);
  const isOpen = place?.status === 'attended' && place.access === 'drop_in';
  if (!isOpen || db.first(classPayments, { enrolment_id: id })) return;
  const { status, status_at, customer_id } = place;
  // The place is set back to `booked` for a moment, because `payersNow` leaves an attended one as
  // it is. The next update restores the status, and `status_at` stays untouched.
  const payer = payersNow(db, status_at)(db.update(classEnrolments, id, { ...before, status: 'booked' }));
  takeSession(db, db.update(classEnrolments, id, { ...payer, status }), by);
  if (customer_id) recountVisits(db, customer_id, by.at);
}

function takeSession(db: Db, place: EnrolmentRow, by: { at: string; user_id: string | null }): void {
  const session = db.get(classSessions, place.class_session_id);
  const lot = db.find(paketLots, place.lot_id);
  // Nothing is taken without a lot, when the class's rules spare this status, or when the lot
  // doesn't contain the class's item.
  if (!lot || !usesSession(place, session) || !covers(lot, session)) return;
  const { outlet_id: outletId, class_item_id } = session;
  const about = { usedBy: `class:${place.id}`, outletId, order_id: null, order_item_id: null, ...by };
  useSession(db, lot, class_item_id, about);
}

const LIVE: readonly string[] = ['booked', 'waitlist'];

export const covers = (
  { contents }: { contents: readonly { content_item_id: string }[] },
  { class_item_id }: SessionRow,
): boolean => contents.some(({ content_item_id }) => content_item_id === class_item_id);

const usesSession = ({ status }: EnrolmentRow, { no_show_paket, late_cancel_paket }: SessionRow): boolean =>
  status === 'attended' ||
  (status === 'no_show' && no_show_paket === 'use') ||
  (status === 'late_cancelled' && late_cancel_paket === 'use');

/**
 * Whoever waits longest gets what is free, as long as they could still say no. After that, the counter asks them first:
 * they may be at home.
 */
export function promoteWaiting(call: BusinessCall, session: SessionRow): void {
  const { db, now } = call;
  // A class at 00:00 with 120 minutes gives 22:00 the day before; at exactly 22:00 nobody moves up
  // any more.
  const lastNo = new Date(Date.parse(session.starts_at) - session.late_cancel_min * 60_000).toISOString();
  if (!session.promotes || session.status !== 'scheduled' || lastNo <= now) return;
  const places = db.list(classEnrolments, { class_session_id: session.id });
  const waiting = places
    .filter(({ status }) => status === 'waitlist')
    .sort((one, other) => one.status_at.localeCompare(other.status_at));
  // Capacity 0 means no limit, so everybody waiting fits.
  const free = session.capacity === 0 ? waiting.length : session.capacity - takenOf(places);
  // If capacity was cut below the places taken, say 5 against 7, `free` is -2, and `slice(0, -2)`
  // would still promote people. The floor of 0 prevents that.
  const lucky = waiting
    .slice(0, Math.max(0, free))
    .map((place) => setPlace(db, place, { status: 'booked', status_at: now }, null));
  tellPlaces(call, session, lucky, 'promoted');
}

/**
 * Those waiting, absent or cancelled take up no room.
 */
export const takenOf = (places: readonly EnrolmentRow[]): number =>
  places.filter(({ status }) => status === 'booked' || status === 'attended').length;
