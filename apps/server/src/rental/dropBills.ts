import { isRoundOfDishes } from '@meradin/domain/rental/bill/roundOfDishes';
import type { NewRentalEvent } from '@meradin/wire/rental/rentalSessions';
import { changeOrder, LINES_CHANGED } from '../bills/announce.ts';
import { isStanding } from '../bills/lines.ts';
import { isOpen } from '../bills/openOrder.ts';
import { type OrderRow, orderItems, orders, payments } from '../bills/rows.ts';
import { endedWith } from '../bills/split/sharedDish.ts';
import { returnCancelled } from '../bills/stock.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { takeLinesOff, timeOfPlayer } from './billTime.ts';
import { playingOn } from './onBill.ts';
import { type RentalSessionRow, rentalPlayers } from './rows.ts';
import { note, secondOf } from './session.ts';

/** Later than this, guests have played: the time has to be stopped and paid, or voided by a manager. */
const START_UNDO_SECONDS = 120;

/** Time that was played is paid, however it began. */
export function refuseLateUndo({ started_at }: Pick<RentalSessionRow, 'started_at'>, at: number): void {
  if (at - started_at > START_UNDO_SECONDS) refuse(422, 'undo_window_passed');
}

/** Somebody started the wrong unit. A bill that was made for it and holds nothing goes too. */
export function undoStart(
  call: BusinessCall,
  session: RentalSessionRow,
  body: NewRentalEvent,
  at: number,
): void {
  refuseLateUndo(session, at);
  const { client_event_id, device_id } = body;
  note(
    call,
    session,
    { client_event_id, device_id, type: 'undone', at },
    { status: 'voided', stopped_at: at, alarm_at: null },
  );
  dropBills(call, session, { hasPlayed: false });
}

/** Of a session that counts no longer: none of its guests is asked for its time or their tickets. */
export function dropBills(call: BusinessCall, session: RentalSessionRow, had?: { hasPlayed: boolean }): void {
  const { db } = call;
  for (const player of db.list(rentalPlayers, { session_id: session.id, status: 'playing' })) {
    const { id, order_id } = player;
    const lines = timeOfPlayer(db, session.id, player).map((line) => line.id);
    if (isOpen(db.get(orders, order_id))) takeLinesOff(call, { ...session, order_id }, lines);
    db.update(rentalPlayers, id, { status: 'voided' });
    if (order_id !== session.order_id) dropEmptyBill(call, { ...session, order_id, made_bill: true }, had);
  }
  dropEmptyBill(call, session, had);
}

/**
 * Whatever stands on the bill keeps it. Dishes of a package were sent at the start: nobody eats those of a start that
 * never was, but later the guests have had them.
 */
export function dropEmptyBill(
  call: BusinessCall,
  session: RentalSessionRow,
  { hasPlayed = secondOf(call.now) - session.started_at > START_UNDO_SECONDS } = {},
): void {
  const { db, now } = call;
  const order = db.get(orders, session.order_id);
  if (!isOpen(order)) return;
  if (!hasPlayed) cancelDishes(call, order, session);
  if (!session.made_bill || db.first(payments, { order_id: order.id })) return;
  if (playingOn(call, order.id).length > 0) return;
  const isEmpty = !db.list(orderItems, { order_id: order.id }).some(isStanding);
  if (isEmpty) changeOrder(call, order, { status: 'voided', closed_at: now });
}

/** The goods are back on the shelf, and the kitchen reads that nobody wants them. */
function cancelDishes(call: BusinessCall, order: OrderRow, { started_at }: RentalSessionRow): void {
  const { db, now } = call;
  const sentAt = new Date(started_at * 1000).toISOString();
  const dishes = db
    .list(orderItems, { order_id: order.id, batch_sent_at: sentAt })
    .filter((line) => isStanding(line) && isRoundOfDishes(line.batch_id));
  returnCancelled(call, order, endedWith(db, dishes));
  for (const dish of dishes) {
    const cancelled = { kitchen_state: 'cancelled', cancelled_at: now } as const;
    db.update(orderItems, dish.id, { ...cancelled, cancelled_from: dish.kitchen_state });
  }
  if (dishes.length > 0) changeOrder(call, order, LINES_CHANGED);
}
