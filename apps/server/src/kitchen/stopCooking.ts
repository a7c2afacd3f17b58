import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import { changeDish, paidBack, type RefundedLine } from '../bills/split/sharedDish.ts';
import type { BusinessCall } from '../core/call.ts';
import { outlets } from '../outlet/outlets.ts';
import { isJustSent, tellPaidBack } from './tellKitchen.ts';

const NOT_MADE = ['held', 'pending', 'preparing'];

/** Nobody makes what has been paid back, and what is ready then waits for nobody. What was eaten stays as it is. */
export function stopCooking(call: BusinessCall, order: OrderRow, refunded: readonly RefundedLine[]): void {
  if (refunded.length === 0) return;
  const { db, now } = call;
  // Without one nobody says how far a dish is.
  const usesDisplay = db.get(outlets, order.outlet_id).uses_kds === true;
  const units: Record<string, number> = {};
  const stopped: OrderItemRow[] = [];
  for (const { dish, share, isGone } of paidBack(db, order, refunded)) {
    const back = dish.quantity * share;
    units[dish.id] = back;
    stopped.push(dish);
    const isAwaited = !usesDisplay && isJustSent(dish, now);
    if (NOT_MADE.includes(dish.kitchen_state) || isAwaited) {
      const notMade = (dish.not_made?.quantity ?? 0) + back;
      db.update(orderItems, dish.id, { not_made: { quantity: notMade, at: now } });
    } else if (dish.kitchen_state === 'ready' && isGone) {
      changeDish(db, dish, { kitchen_state: 'served', state_changed_at: now });
    }
  }
  tellPaidBack(call, order, stopped, { units });
}
