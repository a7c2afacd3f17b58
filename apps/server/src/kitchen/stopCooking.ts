import { type OrderRow, orderItems, refunds } from '../bills/rows.ts';
import { isStillShared } from '../bills/split/sharedDish.ts';
import type { BusinessCall } from '../core/call.ts';
import { outlets } from '../outlet/outlets.ts';
import { without } from './leftToMake.ts';
import { isJustSent, tellPaidBack } from './tellKitchen.ts';

const NOT_MADE = ['held', 'pending', 'preparing'];

/** Nobody makes what has been paid back, and what is ready then waits for nobody. What was eaten stays as it is. */
export function stopCooking(
  call: BusinessCall,
  order: OrderRow,
  refunded: readonly { order_item_id: string; quantity: string }[],
): void {
  if (refunded.length === 0) return;
  const { db, now } = call;
  const all = db.list(orderItems, { order_id: order.id });
  const earlier = db.list(refunds, { order_id: order.id }).flatMap(({ lines }) => lines);
  // Without one nobody says how far a dish is.
  const usesDisplay = db.get(outlets, order.outlet_id).uses_kds === true;
  const units: Record<string, number> = {};
  for (const { order_item_id, quantity } of refunded) {
    const line = all.find(({ id }) => id === order_item_id);
    if (!line) continue;
    const before = earlier.filter((given) => given.order_item_id === line.id);
    const allBack = before.reduce((sum, given) => sum + Number(given.quantity), Number(quantity));
    const isGone = without(line.quantity, allBack) === 0;
    // Of a package, its parts are cooked.
    for (const dish of [line, ...all.filter((part) => part.parent_order_item_id === line.id)]) {
      const back = (dish.quantity * Number(quantity)) / line.quantity;
      if (isStillShared(db, dish)) {
        db.update(orderItems, dish.id, { not_made: { quantity: back, at: now } });
        continue;
      }
      units[dish.id] = back;
      const isAwaited = !usesDisplay && isJustSent(dish, now);
      if (NOT_MADE.includes(dish.kitchen_state) || isAwaited) {
        const notMade = (dish.not_made?.quantity ?? 0) + back;
        db.update(orderItems, dish.id, { not_made: { quantity: notMade, at: now } });
      } else if (dish.kitchen_state === 'ready' && isGone) {
        db.update(orderItems, dish.id, { kitchen_state: 'served', state_changed_at: now });
      }
    }
  }
  tellPaidBack(
    call,
    order,
    all.filter(({ id }) => units[id]),
    { units },
  );
}
