import { type PlaceToPay, payersOfPlaces } from '@meradin/domain/classes/payersOfPlaces';
import { visitCycleStart } from '@meradin/domain/membership/memberVisits';
import type { OrderRow } from '../bills/rows.ts';
import type { Telling } from '../core/call.ts';
import { type MembershipRecord, memberships, recountVisits } from '../membership/rows.ts';
import { promisedForPlace } from './placePrice.ts';
import { classEnrolments } from './rows.ts';

/** After a bill that sells months, or one of them went back. */
export function recountClasses(call: Telling, { id: order_id }: OrderRow): void {
  for (const month of call.db.list(memberships, { order_id })) followMonth(call, month);
}

/** A month has other days, or is gone: then the classes from before its sale are owed again. */
export function followMonth(call: Telling, { id, customer_id, cancelled, sold_at }: MembershipRecord): void {
  const { db, publish } = call;
  if (!customer_id || !db.first(classEnrolments, { customer_id })) return;
  const paidLater = `customer_id = :customer AND membership_id = :id AND status = 'attended' AND (status_at < :sold_at
    OR class_session_id IN (SELECT id FROM class_sessions WHERE starts_at < :sold_at))`;
  const gone = cancelled ? db.where(classEnrolments, paidLater, { customer: customer_id, id, sold_at }) : [];
  for (const place of gone) db.update(classEnrolments, place.id, { access: 'drop_in', membership_id: null });
  payByMonths(call, customer_id);
  publish(null, { kind: 'kelas_changed' });
}

/** The months that somebody has by now pay for classes that they were at, unless that was paid for or let go. */
export function payByMonths({ db, now }: Telling, customer_id: string): void {
  const owed = db.select<PlaceToPay>(
    `SELECT place.id, held.class_item_id AS classItemId, held.outlet_id AS outletId, held.date
    FROM class_enrolments place JOIN class_sessions held ON held.id = place.class_session_id
    WHERE place.customer_id = :customer AND place.status = 'attended' AND place.access = 'drop_in'
      AND NOT EXISTS (SELECT 1 FROM class_payments paid WHERE paid.enrolment_id = place.id)
      AND NOT EXISTS (SELECT 1 FROM class_reviews seen WHERE seen.outlet_id = held.outlet_id
        AND seen.kind = 'class_dropin_unpaid' AND seen.ref_id = place.id)
    ORDER BY held.starts_at, place.id`,
    { customer: customer_id },
  );
  for (const place of owed) {
    // Nobody owes anything for a class that is free.
    if (!promisedForPlace(db, place.id, place.classItemId)[0]) continue;
    // How many visits an earlier cycle had left, nobody knows any more.
    const months = db
      .list(memberships, { customer_id, cancelled: false })
      .filter((row) => !row.plan.visits_per_cycle || visitCycleStart(row, place.date) === row.cycle_start);
    const way = payersOfPlaces([place], { memberships: months, lots: [] }).get(place.id);
    if (way?.access !== 'member') continue;
    db.update(classEnrolments, place.id, { access: 'member', membership_id: way.membershipId });
    recountVisits(db, customer_id, now);
  }
}
