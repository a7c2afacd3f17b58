import { isStanding, standingLines } from '../bills/lines.ts';
import { type OrderItemRow, orderItems, orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { LIVE, type RentalSessionRow, rentalPlayers, rentalSessions } from './rows.ts';

/** What some of the guests have paid for, each on a bill of their own, while the others sit or play on. */
export function paidApart(db: Db, orderId: string): OrderItemRow[] {
  const bills = db.list(orders, { split_from: orderId, status: 'closed' });
  if (bills.length === 0) return [];
  return standingLines(
    db,
    bills.map(({ id }) => id),
  );
}

export const isMinimum = ({ rental_detail }: Pick<OrderItemRow, 'rental_detail'>): boolean =>
  rental_detail?.['minimum'] === true;

/** The time of a game that stands on its open bill, with what was taken off it and what a minimum added. */
export const timeToPayOf = (
  db: Db,
  { id, order_id }: Pick<RentalSessionRow, 'id' | 'order_id'>,
): OrderItemRow[] =>
  db
    .list(orderItems, { order_id, rental_session_id: id, line_kind: ['time', 'time_adjust'] })
    .filter(isStanding);

/**
 * What is played at the expense of a bill, or was, too. At an open table the players say so, not who began it: whoever
 * goes elsewhere takes their bill along.
 */
export function gamesOf(
  db: Db,
  order_id: string,
  status: RentalSessionRow['status'][] = LIVE,
): RentalSessionRow[] {
  const players = db.list(rentalPlayers, { order_id, status: 'playing' });
  const tables = players.map(({ session_id }) => session_id);
  return [
    ...db.list(rentalSessions, { order_id, status }).filter(({ mode }) => mode !== 'open_table'),
    ...(tables.length > 0 ? db.list(rentalSessions, { id: tables, status }) : []),
  ];
}
