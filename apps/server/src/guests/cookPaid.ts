import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { outlets } from '../outlet/outlets.ts';
import { guestRounds } from './roundRows.ts';

/** Where guests pay first, the kitchen gets what they ordered by themselves once it is paid. */
export function cookPaid(
  { db, now, publish }: Pick<BusinessCall, 'db' | 'now' | 'publish'>,
  { outlet_id }: OrderRow,
  paid: readonly OrderItemRow[],
): void {
  const held = paid.filter(({ kitchen_state }) => kitchen_state === 'held');
  const due = new Set(
    held.map(({ batch_id }) => batch_id).filter((id) => db.find(guestRounds, id)?.due_at === null),
  );
  if (due.size === 0) return;
  const kitchen_state = db.get(outlets, outlet_id).uses_kds ? 'pending' : 'served';
  for (const { id, batch_id } of held) {
    if (due.has(batch_id)) db.update(orderItems, id, { kitchen_state, called_at: now });
  }
  for (const id of due) db.update(guestRounds, id, { due_at: now });
  publish(outlet_id, { kind: 'guests_ordered' });
}
