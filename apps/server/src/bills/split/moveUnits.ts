import { randomUUID } from 'node:crypto';
import type { Db } from '../../core/store/store.ts';
import { type OrderItemRow, orderItems } from '../rows.ts';
import { takeUnits } from './divideLine.ts';

/** What a package was sold with. */
export const partsOf = (db: Db, { id, order_id }: OrderItemRow): OrderItemRow[] =>
  db.list(orderItems, { order_id, parent_order_item_id: id });

/** Puts some units of a line onto a bill, as a line of their own unless they are all. A package's parts go along. */
export function moveUnits(db: Db, line: OrderItemRow, units: number, order_id: string): OrderItemRow {
  const parts = partsOf(db, line);
  if (units >= line.quantity) {
    for (const { id } of parts) db.update(orderItems, id, { order_id });
    return db.update(orderItems, line.id, { order_id });
  }
  const separate = (whole: OrderItemRow, some: number, parent_order_item_id: string | null) => {
    const [taken, { id, ...left }] = takeUnits(whole, some);
    db.update(orderItems, id, left);
    return db.insert(orderItems, { ...taken, id: randomUUID(), order_id, parent_order_item_id });
  };
  const moved = separate(line, units, line.parent_order_item_id);
  for (const part of parts) separate(part, (part.quantity * units) / line.quantity, moved.id);
  return moved;
}
