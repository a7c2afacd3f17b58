import { randomUUID } from 'node:crypto';
import type { Telling } from '../bills/announce.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { sendToKitchen } from './sendToKitchen.ts';

/** Brings what was held back to the kitchen: its course was called, it is paid, or a cashier doesn't wait for that. */
export function callHeld(call: Telling, { outlet_id }: OrderRow, lines: readonly OrderItemRow[]): void {
  const held = lines.filter(({ kitchen_state }) => kitchen_state === 'held');
  if (held.length === 0) return;
  const { db, now } = call;
  const outlet = db.get(outlets, outlet_id);
  const called = held.map(({ id }) =>
    db.update(orderItems, id, { kitchen_state: outlet.uses_kds ? 'pending' : 'served', called_at: now }),
  );
  sendToKitchen(call, { outlet, lines: called, round: randomUUID() });
}
