import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { classPayments } from './rows.ts';

/** A bill pays for the places in classes that its lines name. */
export function payPlaces(
  { db, isFromQueue, publish }: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
): void {
  const ids = lines.flatMap(({ class_enrolment_id }) => class_enrolment_id ?? []);
  for (const enrolment_id of ids) {
    if (!isFromQueue && db.first(classPayments, { enrolment_id })) refuse(422, 'class_place_paid');
    db.insert(classPayments, { enrolment_id, order_id: order.id });
  }
  if (ids.length > 0) publish(order.outlet_id, { kind: 'kelas_changed' });
}

export function unpayPlaces({ db, publish }: BusinessCall, order: OrderRow): void {
  const paid = db.list(classPayments, { order_id: order.id });
  for (const { id } of paid) db.remove(classPayments, id);
  if (paid.length > 0) publish(order.outlet_id, { kind: 'kelas_changed' });
}
