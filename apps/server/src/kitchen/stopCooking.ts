import { type OrderItemRow, type OrderRow, orderItems, refunds } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';

const NOT_MADE = ['held', 'pending', 'preparing'];

const without = (quantity: number, gone: number): number => Math.max(0, Number((quantity - gone).toFixed(6)));

/** How much of a line the kitchen still has to make, or has made. */
export const leftToMake = ({ quantity, not_made }: OrderItemRow): number =>
  without(quantity, not_made?.quantity ?? 0);

/** Nobody makes what has been paid back, and what is ready then waits for nobody. What was eaten stays as it is. */
export function stopCooking(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  { id: order_id }: OrderRow,
  refunded: readonly { order_item_id: string; quantity: string }[],
): void {
  if (refunded.length === 0) return;
  const all = db.list(orderItems, { order_id });
  const earlier = db.list(refunds, { order_id }).flatMap(({ lines }) => lines);
  for (const { order_item_id, quantity } of refunded) {
    const line = all.find(({ id }) => id === order_item_id);
    if (!line) continue;
    const before = earlier.filter((given) => given.order_item_id === line.id);
    const allBack = before.reduce((sum, given) => sum + Number(given.quantity), Number(quantity));
    const isGone = without(line.quantity, allBack) === 0;
    // Of a package, its parts are cooked.
    for (const dish of [line, ...all.filter((part) => part.parent_order_item_id === line.id)]) {
      const back = (dish.quantity * Number(quantity)) / line.quantity;
      if (NOT_MADE.includes(dish.kitchen_state)) {
        const notMade = (dish.not_made?.quantity ?? 0) + back;
        db.update(orderItems, dish.id, { not_made: { quantity: notMade, at: now } });
      } else if (dish.kitchen_state === 'ready' && isGone) {
        db.update(orderItems, dish.id, { kitchen_state: 'served', state_changed_at: now });
      }
    }
  }
}
