import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { classEnrolments, classPayments, classSessions } from './rows.ts';

/** A bill pays for the places in classes that its lines name, each with what that class costs. */
export function payPlaces(
  { db, isFromQueue, publish }: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
): void {
  const paid = lines.filter(({ class_enrolment_id: enrolment_id, class_session_id, item_id }) => {
    if (!enrolment_id) return false;
    // The bill may arrive before the place does.
    const sessionId = db.find(classEnrolments, enrolment_id)?.class_session_id ?? class_session_id;
    const session = sessionId ? db.find(classSessions, sessionId) : undefined;
    const isFor = session !== undefined && session.class_item_id === item_id;
    if (!isFor && !isFromQueue) refuse(422, 'class_changed');
    if (!isFromQueue && db.first(classPayments, { enrolment_id })) refuse(422, 'class_place_paid');
    if (isFor) db.insert(classPayments, { enrolment_id, order_id: order.id });
    return isFor;
  });
  if (paid.length > 0) publish(order.outlet_id, { kind: 'kelas_changed' });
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
  { db, publish }: BusinessCall,
  order: OrderRow,
  isMeant: (payment: { enrolment_id: string }) => boolean,
): void {
  const paid = db.list(classPayments, { order_id: order.id }).filter(isMeant);
  for (const { id } of paid) db.remove(classPayments, id);
  if (paid.length > 0) publish(order.outlet_id, { kind: 'kelas_changed' });
}
