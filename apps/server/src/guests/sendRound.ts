import type { NewLines } from '@meradin/wire/bills/orders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { Telling } from '../core/call.ts';
import { sendToKitchen } from '../kitchen/sendToKitchen.ts';
import { floorTables } from '../tables/tables.ts';
import { type GuestRoundRow, guestRounds } from './roundRows.ts';

type About = Pick<GuestRoundRow, 'id' | 'client_event_id' | 'table_code' | 'waiter_label'>;

/** What guests ordered by themselves: tills ring, and the kitchen gets it, unless it has to be paid first. */
export function sendRound(
  call: Telling,
  outlet: Outlet,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  about: About,
): void {
  const waits = noteRound(call, order, lines, about);
  if (!waits) sendToKitchen(call, { outlet, lines, round: about.id });
}

/** Lets tills ring. Whether it has to be paid before the kitchen may have it. */
export function noteRound(
  { db, now, publish }: Telling,
  { id: order_id, order_number, outlet_id }: OrderRow,
  lines: readonly OrderItemRow[],
  about: About,
): boolean {
  const waits = lines.some(({ kitchen_state }) => kitchen_state === 'held');
  db.insert(guestRounds, { ...about, outlet_id, order_id, order_number, due_at: waits ? null : now });
  publish(outlet_id, { kind: 'guests_ordered' });
  return waits;
}

/** The same for what they have keyed on a till that was lent to them, which sends it by itself. */
export function noteLentTill(
  call: Telling & { body: Pick<NewLines, 'by_guests' | 'client_event_id'> },
  order: OrderRow,
  lines: readonly OrderItemRow[],
): void {
  const { by_guests, client_event_id: id } = call.body;
  if (!by_guests) return;
  const table_code = call.db.find(floorTables, order.table_id)?.code || '';
  noteRound(call, order, lines, { id, client_event_id: id, table_code });
}
