import type { KitchenPrintOwner } from '@meradin/wire/bills/bills';
import type { NewLines } from '@meradin/wire/bills/orders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { sendRound } from '../guests/sendRound.ts';
import { floorTables } from '../tables/tables.ts';
import type { Telling } from './announce.ts';
import { printOwner } from './kitchen.ts';
import type { OrderItemRow, OrderRow } from './rows.ts';

type Round = Pick<
  NewLines,
  | 'client_event_id'
  | 'kitchen_print_client_mode'
  | 'kitchen_printed'
  | 'kitchen_till_prints'
  | 'kitchen_needs_printer'
>;

const CALLED_OUT_MS = 15 * 60_000;

/** Says who prints the tickets of a round. Where its till has no printer, another one does it. */
export function sendTickets(
  call: Telling & { body: Round },
  outlet: Outlet,
  order: OrderRow,
  lines: readonly OrderItemRow[],
): KitchenPrintOwner {
  const { db, body } = call;
  const { kitchen_print_client_mode: mode, kitchen_needs_printer, kitchen_printed, client_event_id } = body;
  const owner = printOwner(call, outlet, body, lines);
  const isMissing = owner === 'cashier' && mode && kitchen_needs_printer && !kitchen_printed;
  // What a phone without a connection has kept for long was called out.
  const isNews = ({ batch_sent_at }: OrderItemRow) =>
    Date.parse(call.now) - Date.parse(batch_sent_at) < CALLED_OUT_MS;
  const cooked = lines.filter((line) => line.kitchen_state !== 'held' && isNews(line));
  if (isMissing && cooked.length > 0 && !order.titipan) {
    const table_code = (order.table_id && db.find(floorTables, order.table_id)?.code) || '';
    sendRound(call, outlet, order, cooked, { batch_id: client_event_id, by_staff: true, table_code });
  }
  return owner;
}
