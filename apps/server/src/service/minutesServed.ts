import { isStanding, orderedAt } from '../bills/lines.ts';
import { orderItems } from '../bills/rows.ts';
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
  const served = (id: string) =>
    linesOf(id).filter((line) => isStanding(line) && !line.booking_line_id && line.staff?.length);
  const lines = orderIds.flatMap(served);
  const itemOf = lookUp(
    db,
    items,
    lines.map(({ item_id }) => item_id),
  );
  const sizeOf = lookUp(
    db,
    itemVariants,
    lines.map(({ item_variant_id }) => item_variant_id),
  );
  return (id) => {
    const own = served(id);
    const minutes = new Map<string, number>();
    for (const { staff, item_id, item_variant_id, quantity } of own) {
      const each = sizeOf(item_variant_id)?.duration_minutes ?? itemOf(item_id)?.duration_minutes ?? 0;
      for (const { staff_id } of staff ?? [])
        minutes.set(staff_id, (minutes.get(staff_id) ?? 0) + each * quantity);
    }
    return { orderedAt: own.map(orderedAt).sort()[0], minutes };
  };
}
