import { isStanding } from '../bills/lines.ts';
import { orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { takeLinesOff, timeOfPlayer } from './billTime.ts';
import { dropEmptyBill, refuseLateUndo } from './dropBills.ts';
import { type RentalPlayerRow, type RentalSessionRow, rentalEvents, rentalPlayers } from './rows.ts';
import { note, secondOf } from './session.ts';

/** A ticket that was sold by mistake goes off its bill, and with it whoever had come to the table by it. */
export function undoTicket(
  call: BusinessCall,
  session: RentalSessionRow,
  soldBy: string,
  eventId: string,
): void {
  const { db, now } = call;
  const about = { session_id: session.id, client_event_id: soldBy, type: 'ticket_sold' };
  const sold = db.first(rentalEvents, about) ?? refuse(404, 'not_found');
  const line = db.list(orderItems, { batch_id: soldBy, rental_session_id: session.id }).find(isStanding);
  // Another press has taken it back already.
  if (!line) return;
  const at = secondOf(now);
  refuseLateUndo({ started_at: sold.at }, at);
  const player = db.get(rentalPlayers, String(sold.payload['player_id']));
  takeLinesOff(call, { ...session, order_id: line.order_id }, [line.id]);
  const last = player.tickets.findLastIndex(({ sold_at }) => sold_at === line.rental_detail?.['startedAt']);
  const tickets = player.tickets.filter((_, index) => index !== last);
  const hasJoined = sold.payload['joined'] === true && tickets.length === 0;
  db.update(rentalPlayers, player.id, { tickets, ...(hasJoined && { status: 'voided', left_at: at }) });
  dropEmptyBill(call, { ...session, order_id: line.order_id, made_bill: true });
  // Whether they have played on since is asked again when the right one is sold, unless they had paid for that and left.
  const { had } = sold.payload as { had?: Pick<RentalPlayerRow, 'tickets' | 'left_at'> };
  if (had && timeOfPlayer(db, session.id, player).length === 0) db.update(rentalPlayers, player.id, had);
  const payload = { player_id: player.id, undo_of: soldBy };
  note(call, session, { client_event_id: `${eventId}:${soldBy}`, type: 'ticket_undone', at, payload });
}
