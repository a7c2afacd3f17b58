import type { Db } from '../core/store/store.ts';
import { stockLevels } from '../stock/inventory.ts';
import { isStanding, quantityText } from './lines.ts';
import { type OrderItemRow, type OrderRow, orderItems, refunds } from './rows.ts';

/** While a bill is open, its goods only count as held; they leave the stock when it is paid. */
export function takeFromStock(db: Db, order: OrderRow, at: string): void {
  for (const line of soldLines(db, order)) move(db, order, line, -line.quantity, at);
}

/** What a refund brings back to the shelf. */
export function returnToStock(
  db: Db,
  order: OrderRow,
  lines: readonly { order_item_id: string; quantity: string }[],
  at: string,
): void {
  const sold = soldLines(db, order);
  for (const { order_item_id, quantity } of lines) {
    const line = sold.find(({ id }) => id === order_item_id);
    if (!line) continue;
    move(db, order, line, Number(quantity), at);
    // A package comes back with its parts.
    for (const part of sold.filter(({ parent_order_item_id }) => parent_order_item_id === line.id)) {
      move(db, order, part, (part.quantity * Number(quantity)) / line.quantity, at);
    }
  }
}

/** A sale that never was has taken nothing, but for what came back spoilt. */
export function returnAllToStock(db: Db, order: OrderRow, at: string): void {
  const refunded = db.list(refunds, { order_id: order.id }).flatMap(({ lines }) => lines);
  const backOf = (id: string) =>
    refunded
      .filter(({ order_item_id }) => order_item_id === id)
      .reduce((sum, { quantity }) => sum + Number(quantity), 0);
  const left = soldLines(db, order)
    .filter(({ parent_order_item_id }) => parent_order_item_id === null)
    .map(({ id, quantity }) => ({ order_item_id: id, quantity: quantityText(quantity - backOf(id)) }));
  returnToStock(db, order, left, at);
}

const soldLines = (db: Db, { id }: OrderRow): OrderItemRow[] =>
  db.list(orderItems, { order_id: id }).filter(isStanding);

/** Of what was never counted, nobody knows how many there are. */
function move(db: Db, { outlet_id }: OrderRow, line: OrderItemRow, quantity: number, at: string): void {
  const { item_variant_id } = line;
  const level = item_variant_id && db.first(stockLevels, { outlet_id, item_variant_id });
  if (!level || quantity === 0) return;
  db.update(stockLevels, level.id, {
    quantity: quantityText(Number(level.quantity) + quantity),
    last_movement_at: at,
  });
}
