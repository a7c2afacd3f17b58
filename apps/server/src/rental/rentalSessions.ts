import {
  NewRentalEvent,
  NewRentalSession,
  NewRentalTicket,
  SoldRentalTicket,
  StartedRental,
  StopRental,
} from '@meradin/wire/rental/rentalSessions';
import { isOpen } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { takeEvent } from './events.ts';
import { type RentalSessionRow, rentalPlayers } from './rows.ts';
import { liveSession, note } from './session.ts';
import { addPlayer, billFor, startRental } from './start.ts';

/** What a till may bring later, by whoever runs sessions. */
const asRun = { who: { canWithPin: 'rental.session.operate' }, fromQueue: true } as const;

export const rentalSessionRoutes = resource('rental_sessions', (route) => {
  route.post('/v1/rental/sessions', { ...asRun, body: NewRentalSession, answer: StartedRental }, (call) =>
    startRental(call, call.body),
  );

  route.post('/v1/rental/sessions/:session_id/events', { ...asRun, body: NewRentalEvent }, (call) => {
    takeEvent(call, liveSession(call.db, call.params.session_id), call.body);
  });

  route.post('/v1/rental/sessions/:session_id/stop', { ...asRun, body: StopRental }, (call) => {
    const { db, params, body } = call;
    stop(call, liveSession(db, params.session_id), body);
  });

  route.post(
    '/v1/rental/sessions/:session_id/tickets',
    { ...asRun, body: NewRentalTicket, answer: SoldRentalTicket },
    (call) => {
      const { db, params, body } = call;
      const session = liveSession(db, params.session_id);
      if (session.mode !== 'open_table') refuse(422, 'not_an_open_table');
      const player = playerOf(call, session);
      const { client_event_id, device_id, sold_at_device: sold_at, package_id } = body;
      db.update(rentalPlayers, player.id, { tickets: [...player.tickets, { sold_at, package_id }] });
      const payload = { player_id: player.id, package_id };
      note(call, session, { client_event_id, device_id, type: 'ticket_sold', at: sold_at, payload });
      return { player_id: player.id, order_id: player.order_id };
    },
  );

  route.post('/v1/rental/sessions/:session_id/close-open-table', { ...asRun, body: StopRental }, (call) => {
    const { db, params, body } = call;
    const session = liveSession(db, params.session_id);
    const players = db.list(rentalPlayers, { session_id: session.id });
    const owes = players.some(
      ({ tickets, order_id }) => tickets.length > 0 && isOpen(db.get(orders, order_id)),
    );
    if (owes) refuse(422, 'open_table_unpaid');
    stop(call, session, body);
  });
});

function stop(call: BusinessCall, session: RentalSessionRow, body: StopRental): void {
  const { client_event_id, device_id, stopped_at_device: at, device_result, billed_start_id } = body;
  const payload = { device_result, billed_start_id };
  note(
    call,
    session,
    { client_event_id, device_id, type: 'stopped', at, payload },
    { status: 'stopped', stopped_at: at },
  );
}

function playerOf(call: BusinessCall & { body: NewRentalTicket }, session: RentalSessionRow) {
  const { db, body } = call;
  if ('id' in body.player) {
    const player = db.get(rentalPlayers, body.player.id);
    return player.session_id === session.id ? player : refuse(404, 'not_found');
  }
  const { label, member_customer_id, order_id, client_event_id = body.client_event_id } = body.player.new;
  const bill = order_id ? { order_id } : { new: { client_event_id } };
  const order = billFor(call, session.outlet_id, bill, body.sold_at_device);
  return addPlayer(call, session.id, order, label, member_customer_id);
}
