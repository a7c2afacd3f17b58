import { type OrderItemRow, type OrderRow, orderItems, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { recountVisits } from '../membership/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { returnSession } from '../packs/useSession.ts';
import { paidAtCounter } from './paidAtCounter.ts';
import { payByMonths } from './payByMonths.ts';
import { payersNow } from './payers.ts';
import { payAhead } from './places.ts';
import { classEnrolments, classPayments, classSessions, type EnrolmentRow } from './rows.ts';

/** A bill pays for the places in classes that its lines name, each with what that class costs. */
export function payPlaces(call: BusinessCall, order: OrderRow, lines: readonly OrderItemRow[]): void {
  const { db, isFromQueue, publish } = call;
  const paid = lines.filter((line) => {
    const { class_enrolment_id: enrolment_id, class_session_id, item_id } = line;
    if (!enrolment_id) return payToday(call, order, line);
    // The bill may arrive before the place does.
    const sessionId = db.find(classEnrolments, enrolment_id)?.class_session_id ?? class_session_id;
    const session = db.find(classSessions, sessionId);
    const isFor = session !== undefined && session.class_item_id === item_id;
    if (!isFor && !isFromQueue) refuse(422, 'class_changed');
    if (!isFromQueue && db.first(classPayments, { enrolment_id })) refuse(422, 'class_place_paid');
    if (isFor) payOnce(call, order, enrolment_id);
    return isFor;
  });
  if (paid.length > 0) publish(order.outlet_id, { kind: 'kelas_changed' });
}

/**
 * Whoever has a place in a class today and pays for that class at the counter has paid for the place, though nobody said
 * so. What they have paid ahead for it stays theirs for another day, unless it is somebody else for whom they pay.
 */
function payToday(call: BusinessCall, order: OrderRow, line: OrderItemRow): boolean {
  const { db, now } = call;
  const { outlet_id, customer_id } = order;
  if (!customer_id || !line.item_id || line.quantity !== 1) return false;
  const date = businessDate(db.get(outlets, outlet_id), order.closed_at ?? now);
  const payerOf = payersNow(db, now);
  const isOpen = (place: EnrolmentRow) =>
    ['booked', 'attended'].includes(place.status) &&
    !db.first(classPayments, { enrolment_id: place.id }) &&
    payerOf(place).access === (line.paket_use ? 'paket' : 'drop_in');
  const place = db
    .list(
      classSessions,
      { outlet_id, date, class_item_id: line.item_id, status: 'scheduled' },
      { order: 'starts_at' },
    )
    .flatMap(({ id }) => db.list(classEnrolments, { class_session_id: id, customer_id }))
    .find(isOpen);
  if (!place) return false;
  const { id: class_enrolment_id, class_session_id } = place;
  payOnce(call, order, class_enrolment_id);
  db.update(orderItems, line.id, { class_enrolment_id, class_session_id });
  return true;
}

/** The same where they had paid before anybody put them on the list. What they have ahead goes before that money. */
export function payWithEarlier(call: BusinessCall, place: EnrolmentRow): void {
  const { db, now } = call;
  const { id, customer_id, class_session_id } = place;
  const { access } = payersNow(db, now)(place);
  const isPaid = place.status !== 'booked' || db.first(classPayments, { enrolment_id: id });
  if (isPaid || (access !== 'drop_in' && access !== 'paket')) return;
  const line = paidAtCounter(db, db.get(classSessions, class_session_id), customer_id).find(
    ({ paket_use }) => access === 'drop_in' || paket_use,
  );
  if (!line) return;
  const { order_id, class_enrolment_id: cancelled } = line;
  const before = cancelled && db.first(classPayments, { enrolment_id: cancelled, order_id });
  if (before) db.remove(classPayments, before.id);
  payOnce(call, db.get(orders, order_id), id);
  db.update(orderItems, line.id, { class_enrolment_id: id, class_session_id });
}

/** Whoever was there already gets back what the class took of what they have paid ahead. */
function payOnce({ db, now, user }: BusinessCall, order: OrderRow, enrolment_id: string): void {
  const place = db.find(classEnrolments, enrolment_id);
  const payer = place && payersNow(db, now)(place);
  const isAhead = payer?.access === 'member' || payer?.access === 'paket';
  db.insert(classPayments, { enrolment_id, order_id: order.id, ...(isAhead && { instead_of: payer }) });
  if (place?.status !== 'attended' || !['member', 'paket'].includes(place.access)) return;
  returnSession(db, `class:${enrolment_id}`, { at: now, user_id: user.id });
  db.update(classEnrolments, enrolment_id, { access: 'drop_in', membership_id: null, lot_id: null });
  if (place.customer_id) recountVisits(db, place.customer_id, place.status_at);
}

/** Whoever got the money back hasn't paid. */
export function refundPlaces(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly { order_item_id: string }[],
): void {
  const places = lines.map(({ order_item_id }) => call.db.get(orderItems, order_item_id).class_enrolment_id);
  unpay(call, order, ({ enrolment_id }) => places.includes(enrolment_id));
}

export const unpayPlaces = (call: BusinessCall, order: OrderRow): void => unpay(call, order, () => true);

function unpay(
  call: BusinessCall,
  order: OrderRow,
  isMeant: (payment: { enrolment_id: string }) => boolean,
): void {
  const { db, now, user, publish } = call;
  const paid = db.list(classPayments, { order_id: order.id }).filter(isMeant);
  for (const { id, enrolment_id, instead_of } of paid) {
    db.remove(classPayments, id);
    const customer_id = db.find(classEnrolments, enrolment_id)?.customer_id;
    if (instead_of) payAhead(db, enrolment_id, instead_of, { at: now, user_id: user.id });
    else if (customer_id) payByMonths(call, customer_id);
  }
  if (paid.length > 0) publish(order.outlet_id, { kind: 'kelas_changed' });
}
