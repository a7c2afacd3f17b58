/*
 * Works out what pays for places that are still open, and writes nothing. `payersNow` returns a
 * function that answers place by place; at a customer's first open place it has `payersOf` weigh
 * all their open places together against their memberships and package lots. The answers are kept
 * as long as that function lives, so after a change to places, lots or payments a new one has to
 * be made.
 */
import { payersOfPlaces } from '@meradin/domain/classes/payersOfPlaces';
import type { Db } from '../core/store/store.ts';
import { memberships } from '../membership/rows.ts';
import { lastDayOf } from '../packs/lots.ts';
import { paketLots } from '../packs/rows.ts';
import { classPayments, type EnrolmentRow } from './rows.ts';

export type Payer = Pick<EnrolmentRow, 'access' | 'membership_id' | 'lot_id'>;
export type PayerOf = (place: EnrolmentRow) => Payer;

/**
 * Base for the other payers: spreading it clears both ids, so a result carries a membership or a
 * lot, not both.
 */
const ONCE: Payer = { access: 'drop_in', membership_id: null, lot_id: null };
/** So long somebody may still say who was there. */
const UNMARKED_DAYS = 7;

interface Waiting extends Payer {
  id: string;
  outlet_id: string;
  class_item_id: string;
  date: string;
}

/**
 * What pays for a place: decided anew until they have come, by what they have then. What is settled, a trial and the
 * lessons of a course stay as they are.
 */
export function payersNow(db: Db, now: string): PayerOf {
  const known = new Map<string, ReadonlyMap<string, Payer>>();
  return (place) => {
    const { id, customer_id, status, access, membership_id, lot_id } = place;
    const isSettled = !['booked', 'waitlist'].includes(status) || access === 'trial' || access === 'kursus';
    if (isSettled) return { access, membership_id, lot_id };
    if (!customer_id || db.first(classPayments, { enrolment_id: id })) return ONCE;
    let payers = known.get(customer_id);
    if (!payers) {
      payers = payersOf(db, customer_id, now);
      known.set(customer_id, payers);
    }
    // Places that the query leaves out, such as those in a class that began over a week ago, keep
    // the payer they have stored.
    return payers.get(id) ?? { access, membership_id, lot_id };
  };
}

function payersOf(db: Db, customer_id: string, now: string): ReadonlyMap<string, Payer> {
  // For 13 January 00:00 UTC this gives 6 January 00:00; a class starting exactly then is already
  // out.
  const since = new Date(Date.parse(now) - UNMARKED_DAYS * 86_400_000).toISOString();
  // `booked` sorts before `waitlist`, so places that are held come ahead of those still waiting,
  // and earlier classes ahead of later ones.
  const places = db.select<Waiting>(
    `SELECT place.id, place.access, place.membership_id, place.lot_id, held.outlet_id, held.class_item_id, held.date
    FROM class_enrolments place JOIN class_sessions held ON held.id = place.class_session_id
    WHERE place.customer_id = :customer AND place.status IN ('booked', 'waitlist')
      AND place.access NOT IN ('trial', 'kursus') AND held.status = 'scheduled' AND held.starts_at > :since
      AND NOT EXISTS (SELECT 1 FROM class_payments paid WHERE paid.enrolment_id = place.id)
    ORDER BY place.status, held.starts_at, place.id`,
    { customer: customer_id, since },
  );
  const own = {
    memberships: db.list(memberships, { customer_id, cancelled: false }),
    lots: db.list(paketLots, { customer_id, status: 'active' }).map((lot) => ({
      ...lot,
      expiresAt: lastDayOf(db, lot),
      contents: lot.contents.map((content) => ({
        itemId: content.content_item_id,
        sessions: content.sessions_left,
      })),
    })),
  };
  // `wanted` passes on the lot or membership that the place points to so far.
  const wanted = places.map(({ id, class_item_id: classItemId, outlet_id, date, membership_id, lot_id }) => ({
    id,
    classItemId,
    outletId: outlet_id,
    date,
    wanted: lot_id ?? membership_id,
  }));
  const found = payersOfPlaces(wanted, own);
  return new Map(
    [...found].map(([id, way]): [string, Payer] => {
      if (way.access === 'member')
        return [id, { ...ONCE, access: 'member', membership_id: way.membershipId }];
      return [id, way.access === 'paket' ? { ...ONCE, access: 'paket', lot_id: way.lotId } : ONCE];
    }),
  );
}
