import { randomUUID } from 'node:crypto';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Telling } from '../bills/announce.ts';
import { printOwner } from '../bills/kitchen.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { type GuestRoundRow, guestRounds } from './roundRows.ts';

type About = Pick<GuestRoundRow, 'table_code' | 'waiter_label'> &
  Partial<Pick<GuestRoundRow, 'id' | 'client_event_id' | 'batch_id' | 'by_staff'>>;

/**
 * Brings lines to the kitchen that no till with a printer has sent: guests have ordered or paid them by themselves, or a
 * waiter's phone has. The kitchen's own device prints them where there is one, and tills stand in for it as for all its
 * tickets. Else whichever till has a printer takes them.
 */
export function sendRound(
  call: Telling,
  outlet: Outlet,
  order: Pick<OrderRow, 'id' | 'order_number'>,
  lines: readonly OrderItemRow[],
  { id = randomUUID(), client_event_id = id, ...about }: About,
): GuestRoundRow {
  const { db, now, publish } = call;
  const known = db.find(guestRounds, id);
  const sent = { due_at: now, taken_at: isTaken(call, outlet, id, lines) ? now : null };
  const round = known
    ? db.update(guestRounds, id, sent)
    : db.insert(guestRounds, {
        ...about,
        ...sent,
        id,
        client_event_id,
        outlet_id: outlet.id,
        order_id: order.id,
        order_number: order.order_number,
      });
  publish(outlet.id, { kind: 'guests_ordered' });
  return round;
}

const isTaken = (
  call: Telling,
  outlet: Outlet,
  client_event_id: string,
  lines: readonly OrderItemRow[],
): boolean =>
  printOwner(call, outlet, { client_event_id, kitchen_print_client_mode: 'kitchen_device' }, lines) ===
  'kitchen';
