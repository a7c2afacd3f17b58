import { addDays } from '@meradin/domain/schedule/businessDay';
import { type OrderItemRow, orderItems } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { endOfDay } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import type { SessionRow } from './rows.ts';

/**
 * What somebody has paid for such a class on its day, without having a place for it: nobody had given them one yet, or they
 * have cancelled it. Of an amount that went back, nobody knows what it was for.
 */
export function paidAtCounter(
  db: Db,
  { outlet_id, date, class_item_id }: SessionRow,
  customer_id: string | null,
  by?: string,
): OrderItemRow[] {
  // A free class names no item, and neither does what was typed in at the counter.
  if (!customer_id || !class_item_id) return [];
  const outlet = db.get(outlets, outlet_id);
  return db.where(
    orderItems,
    `item_id = :item AND quantity = 1 AND kitchen_state <> 'cancelled' AND paket_charge_ref IS NULL AND kursus IS NULL
      AND order_id IN (SELECT id FROM orders WHERE customer_id = :customer AND outlet_id = :outlet
        AND status = 'closed' AND closed_at > :before AND closed_at <= :by)
      AND (class_enrolment_id IS NULL OR EXISTS (
        SELECT 1 FROM class_payments paid JOIN class_enrolments place ON place.id = paid.enrolment_id
          JOIN class_sessions held ON held.id = place.class_session_id
        WHERE paid.order_id = order_items.order_id AND place.id = order_items.class_enrolment_id
          AND (place.status LIKE 'cancelled%' OR (place.status = 'late_cancelled' AND late_cancel_paket = 'keep'))))
      AND NOT EXISTS (SELECT 1 FROM refunds back LEFT JOIN json_each(back.lines) line
        WHERE back.order_id = order_items.order_id AND (line.value ->> 'order_item_id' = order_items.id
          OR (line.value IS NULL AND back.amount > COALESCE(back.tip_minor, 0))))
     ORDER BY batch_sent_at`,
    {
      item: class_item_id,
      customer: customer_id,
      outlet: outlet_id,
      before: endOfDay(outlet, addDays(date, -1)),
      by: by ?? endOfDay(outlet, date),
    },
  );
}
