import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Telling } from '../bills/announce.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { sendToKitchen } from '../kitchen/sendToKitchen.ts';
import { type GuestRoundRow, guestRounds } from './roundRows.ts';

type About = Pick<GuestRoundRow, 'id' | 'client_event_id' | 'table_code' | 'waiter_label'>;

/** What guests ordered by themselves: tills ring, and the kitchen gets it, unless it has to be paid first. */
export function sendRound(
  call: Telling,
  outlet: Outlet,
  { id: order_id, order_number }: Pick<OrderRow, 'id' | 'order_number'>,
  lines: readonly OrderItemRow[],
  about: About,
): void {
  const { db, now, publish } = call;
  const waits = lines.some(({ kitchen_state }) => kitchen_state === 'held');
  const due_at = waits ? null : now;
  db.insert(guestRounds, { ...about, outlet_id: outlet.id, order_id, order_number, due_at });
  if (!waits) sendToKitchen(call, { outlet, lines, round: about.id });
  publish(outlet.id, { kind: 'guests_ordered' });
}
