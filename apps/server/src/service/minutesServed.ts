import { addAmounts } from '@meradin/domain/money/amounts';
import { isStanding, orderedAt } from '../bills/lines.ts';
import { type OrderItemRow, orderItems } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';

export interface ServedBill {
  /** When the first of it was ordered; undefined where nobody serves. */
  orderedAt: string | undefined;
  /** By the person, as long as the services take; 0 where nobody has said how long. */
  minutes: ReadonlyMap<string, number>;
}

/** For how long people work on some bills. What was booked has its time in the schedule, and doesn't count here. */
export function minutesServed(db: Db, orderIds: readonly string[]): (orderId: string) => ServedBill {
  const linesOf = lookUpBy(db, orderItems, 'order_id', orderIds);
  const standing = (id: string) => linesOf(id).filter(isStanding);
  const lines = orderIds.flatMap(standing);
  const itemOf = lookUp(db, items, lines, ({ item_id }) => item_id);
  const sizeOf = lookUp(db, itemVariants, lines, ({ item_variant_id }) => item_variant_id);
  const minutesOf = ({ item_id, item_variant_id, quantity }: OrderItemRow) =>
    (sizeOf(item_variant_id)?.duration_minutes ?? itemOf(item_id)?.duration_minutes ?? 0) * quantity;
  return (id) => {
    const all = standing(id);
    const staffed = all.filter(({ booking_line_id, staff }) => !booking_line_id && staff?.length);
    const ids = new Set(staffed.map((line) => line.id));
    // What was chosen for a set is done one after the other, by whoever does the set.
    const own = staffed.filter(({ parent_order_item_id }) => !ids.has(parent_order_item_id ?? ''));
    const minutes = new Map<string, number>();
    for (const line of own) {
      const parts = all.filter(({ parent_order_item_id }) => parent_order_item_id === line.id);
      const taken = minutesOf(line) || addAmounts(parts.map(minutesOf));
      for (const { staff_id } of line.staff ?? [])
        minutes.set(staff_id, (minutes.get(staff_id) ?? 0) + taken);
    }
    return { orderedAt: own.map(orderedAt).sort()[0], minutes };
  };
}
