import { randomUUID } from 'node:crypto';
import type { Telling } from '../bills/announce.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { guestRounds, linesOfRound } from './roundRows.ts';
import { sendRound } from './sendRound.ts';

/**
 * Where guests pay first, the kitchen gets what they ordered by themselves once it is paid. Friends who pay one after the
 * other have ordered together: each payment sends what it is for.
 */
export function cookPaid(call: Telling, order: OrderRow, paid: readonly OrderItemRow[]): void {
  const { db, now } = call;
  const held = paid.filter(({ kitchen_state }) => kitchen_state === 'held');
  const rounds = [...new Set(held.map(({ batch_id }) => batch_id))].flatMap(
    (id) => db.find(guestRounds, id) ?? [],
  );
  if (rounds.length === 0) return;
  const outlet = db.get(outlets, order.outlet_id);
  const kitchen_state = outlet.uses_kds ? 'pending' : 'served';
  for (const round of rounds) {
    const own = held.filter(({ batch_id }) => batch_id === round.id);
    const ids = new Set(own.map(({ id }) => id));
    const waits = linesOfRound(db, round).some((line) => line.kitchen_state === 'held' && !ids.has(line.id));
    // What the others still have to pay goes with a ticket of its own.
    const batch_id = waits || round.due_at !== null ? randomUUID() : round.id;
    const called = own.map(({ id }) =>
      db.update(orderItems, id, { kitchen_state, called_at: now, batch_id }),
    );
    const { table_code, waiter_label } = round;
    sendRound(call, outlet, order, called, { id: batch_id, table_code, waiter_label });
  }
}
