/*
 * Works out, for one class at one moment, the rows of a list of things the shop has to settle.
 * classMatters builds the session once and hands it to two checks: peopleMatters looks at the
 * class as a whole, moneyMatters at each place in turn. Both return short Matter objects, which
 * classMatters fills up with the details of the class. Nothing is stored here, so a row goes away
 * once its cause does.
 */
import { kelasLiveCount } from '@meradin/domain/classes/classRules';
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { KelasAttentionRow, KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import { orderItems, orders } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { payersNow } from './payers.ts';
import {
  classEnrolments,
  classPayments,
  classTemplates,
  type EnrolmentRow,
  type SessionRow,
} from './rows.ts';
import { sessionOf } from './sessionOf.ts';
import { readerFor } from './tellPlaces.ts';

type Kind = KelasAttentionRow['kind'];
/**
 * Holds only what differs from the defaults in classMatters, which spreads these fields last so
 * that they win.
 */
type Matter = { kind: Kind; people?: readonly KelasEnrolment[] } & Partial<
  Pick<KelasAttentionRow, 'ref_id' | 'customer_id' | 'amount_minor' | 'class_item_id' | 'order'>
>;

/** What somebody has to settle about a class: whom to tell, who teaches it, what is still to be paid or paid back. */
export function classMatters(db: Db, row: SessionRow, now: string): KelasAttentionRow[] {
  const session = sessionOf(db, row, payersNow(db, now));
  const money = session.enrolments.flatMap((place) => moneyMatters(db, session, place, now));
  // The defaults have to stand before the spread: a matter about money replaces ref_id with the id
  // of its place. The count is at least 1, since a class without a teacher names nobody and is
  // still one thing to settle.
  return [...peopleMatters(db, row, session, now), ...money].map(({ kind, people = [], ...about }) => ({
    kind,
    ref_id: row.id,
    class_session_id: row.id,
    class_name: row.name,
    date: row.date,
    starts_at: row.starts_at,
    instructor_name: session.instructor_name,
    count: Math.max(1, people.length),
    names: people.map((place) => (kind.endsWith('_untold') ? withPhone(db, place) : place.name)),
    customer_id: null,
    amount_minor: 0,
    order: null,
    ...about,
  }));
}

/** Somebody has to call them. */
function withPhone(db: Db, { name, customer_id }: KelasEnrolment): string {
  // A place without a customer has no reader to look up, and without a phone number the name
  // stands alone.
  const reader = customer_id && readerFor(db, customer_id);
  const phone = db.find(customers, reader)?.phone;
  return phone ? `${name} (${localIDPhone(phone)})` : name;
}

function peopleMatters(db: Db, row: SessionRow, session: KelasSession, now: string): Matter[] {
  const { enrolments: places, capacity, status } = session;
  // Gives a list of one or of none, so that the results can be spread and a kind without people
  // leaves no row.
  const of = (kind: Kind, people: readonly KelasEnrolment[]) => (people.length > 0 ? [{ kind, people }] : []);
  const having = (state: KelasEnrolment['status']) => places.filter((place) => place.status === state);
  const rows = db.list(classEnrolments, { class_session_id: row.id });
  const missing = (what: EnrolmentRow['missed']) =>
    places.filter(({ id }) => rows.some((place) => place.id === id && place.missed === what));
  // Once the class has begun, it is too late to call anybody.
  const untold = row.starts_at > now ? missing('untold') : [];
  // Has to come first: a cancelled class needs no attendance, no free places and no teacher.
  if (status === 'cancelled') {
    return [
      ...of(
        'class_cancelled_untold',
        untold.filter((place) => place.status === 'cancelled_by_shop'),
      ),
      ...of('class_signup_cancelled_session', missing('called_off')),
    ];
  }
  if (row.ends_at < now) {
    // One attended place is enough to take the class as marked. No-shows alone don't count as
    // that.
    return having('attended').length > 0 ? [] : of('class_attendance_missing', having('booked'));
  }
  if (row.starts_at < now) return [];
  const taken = kelasLiveCount(session);
  // With capacity 1 and 2 taken the class is over, and only booked places noted as full are named,
  // not whoever was there before them.
  const isOver = capacity > 0 && taken > capacity;
  const hasRoom = capacity === 0 || taken < capacity;
  return [
    ...of('class_over_capacity', isOver ? missing('full').filter((place) => place.status === 'booked') : []),
    ...of(
      'class_promoted_untold',
      untold.filter((place) => place.status === 'booked'),
    ),
    ...of('class_place_free', hasRoom ? having('waitlist') : []),
    ...(row.conflicted ? [{ kind: 'class_conflicted' } as const] : []),
    ...withoutTeacher(db, row),
  ];
}

/** Where a plan has nobody, one word is enough for all of its classes. */
function withoutTeacher(db: Db, { id, template_id, instructor_staff_id }: SessionRow): Matter[] {
  const teaches = (staffId: string | null = null) => {
    const teacher = db.find(serviceStaff, staffId);
    return teacher !== undefined && !teacher.archived_at;
  };
  if (teaches(instructor_staff_id)) return [];
  // If the plan's own teacher is still there, only this class lacks one and the row points to it.
  // Otherwise it points to the plan, so its classes share one reference.
  const isPlanned = teaches(db.find(classTemplates, template_id)?.instructor_staff_id);
  return [{ kind: 'class_no_instructor', ref_id: isPlanned ? id : template_id }];
}

function moneyMatters(db: Db, session: KelasSession, place: KelasEnrolment, now: string): Matter[] {
  const { customer_id, id, status, access } = place;
  const about = { people: [place], ref_id: id, customer_id };
  const paid = db.list(classPayments, { enrolment_id: id });
  const last = paid.at(-1);
  if (!last) {
    const { price_minor: price = session.price_minor } = place;
    // The price agreed for the place goes before that of the class. Nothing is owed before the
    // class has ended.
    const isOwed = access === 'drop_in' && status === 'attended' && session.ends_at < now && price > 0;
    const item = isOwed ? db.find(items, session.class_item_id) : undefined;
    if (!item || item.member) return [];
    return [{ kind: 'class_dropin_unpaid', ...about, amount_minor: price, class_item_id: item.id }];
  }
  const isForNothing = status === 'cancelled' || status === 'cancelled_by_shop';
  // One payment for a place that still counts, a late cancellation included, is as it should be.
  if (!isForNothing && paid.length === 1) return [];
  const { opened_at } = db.get(orders, last.order_id);
  // A bill may hold other things too, so only the lines of this place count: 75,000 less 5,000
  // discount plus 7,000 tax gives 77,000.
  const lines = db
    .list(orderItems, { order_id: last.order_id })
    .filter(({ class_enrolment_id }) => class_enrolment_id === id)
    .map((line) => line.line_subtotal - (line.line_discount ?? 0) + (line.line_tax_total ?? 0));
  const kind = isForNothing ? 'class_dropin_refund' : 'class_dropin_paid_twice';
  return [{ kind, ...about, amount_minor: addAmounts(lines), order: { id: last.order_id, opened_at } }];
}
