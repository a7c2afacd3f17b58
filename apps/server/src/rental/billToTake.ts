import { changeOrder, LINES_CHANGED } from '../bills/announce.ts';
import { openOrder } from '../bills/openOrder.ts';
import { type OrderRow, orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { timeOfPlayer } from './billTime.ts';
import { type RentalPlayerRow, type RentalSessionRow, rentalPlayers } from './rows.ts';
import { billFor } from './start.ts';

/** The bill of a player who goes elsewhere. Of one that others pay as well, only this player's own time comes along. */
export function billToTake(
  call: BusinessCall,
  session: RentalSessionRow,
  player: RentalPlayerRow,
  { eventId, at }: { eventId: string; at: number },
): OrderRow {
  const { db } = call;
  const bill = openOrder(db, player.order_id);
  const sharing = db.list(rentalPlayers, { order_id: bill.id, status: 'playing' });
  if (sharing.length < 2) return bill;
  const own = billFor(call, session.outlet_id, { new: { client_event_id: `${eventId}:bill` } }, at, {
    customer_id: player.member_customer_id,
    customer_name: player.label,
  });
  const theirs = timeOfPlayer(db, session.id, player).filter(
    ({ rental_detail }) => rental_detail?.['playerId'] === player.id,
  );
  for (const { id } of theirs) db.update(orderItems, id, { order_id: own.id });
  changeOrder(call, bill, LINES_CHANGED);
  return own;
}
