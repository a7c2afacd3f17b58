import { guestPrintOwner } from '../bills/kitchen.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { outlets } from '../outlet/outlets.ts';
import { guestRounds } from './roundRows.ts';

/** Where guests pay first, the kitchen gets what they ordered by themselves once it is paid. */
export function cookPaid(
  call: Pick<BusinessCall, 'db' | 'now' | 'publish'>,
  { outlet_id }: OrderRow,
  paid: readonly OrderItemRow[],
): void {
  const { db, now, publish } = call;
  const held = paid.filter(({ kitchen_state }) => kitchen_state === 'held');
  const due = new Set(
    held.map(({ batch_id }) => batch_id).filter((id) => db.find(guestRounds, id)?.due_at === null),
  );
  if (due.size === 0) return;
  const outlet = db.get(outlets, outlet_id);
  const kitchen_state = outlet.uses_kds ? 'pending' : 'served';
  const called = held
    .filter(({ batch_id }) => due.has(batch_id))
    .map(({ id }) => db.update(orderItems, id, { kitchen_state, called_at: now }));
  for (const id of due) {
    const lines = called.filter(({ batch_id }) => batch_id === id);
    const isTaken = guestPrintOwner(call, outlet, id, lines) === 'kitchen';
    db.update(guestRounds, id, { due_at: now, taken_at: isTaken ? now : null });
  }
  publish(outlet_id, { kind: 'guests_ordered' });
}
