import type { NewRentalSession, RentalBill, StartedRental } from '@meradin/wire/rental/rentalSessions';
import { announce } from '../bills/announce.ts';
import { insertOrder } from '../bills/newOrder.ts';
import { openOrder } from '../bills/openOrder.ts';
import type { OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { devices } from '../core/identity.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import { rentalPlayers, rentalSessions } from './rows.ts';
import { LIVE, refuseLate, sessionOf } from './session.ts';

/** Starts a session on a unit that nobody plays on. */
export function startRental(call: BusinessCall, body: NewRentalSession): StartedRental {
  const { db, publish } = call;
  const unit = db.get(floorTables, body.table_id);
  const known =
    db.find(rentalSessions, body.session_id) ?? db.first(rentalSessions, { table_id: unit.id, status: LIVE });
  if (known) refuseLate(db, known);

  const memberId = body.member_customer_id ? db.get(customers, body.member_customer_id).id : null;
  const order = billFor(call, unit.outlet_id, body.bill, body.started_at_device);
  const session = db.insert(rentalSessions, {
    id: body.session_id,
    outlet_id: unit.outlet_id,
    table_id: unit.id,
    order_id: order.id,
    status: 'running',
    mode: body.mode,
    package_id: body.package_id,
    member_customer_id: memberId,
    guest_name: body.guest_name ?? null,
    kuota_lot_ids: body.kuota_lot_ids,
    terms: body.terms,
    snapshot: body.snapshot,
    started_at: body.started_at_device,
    changed_by_device_id: body.device_id ? db.get(devices, body.device_id).id : null,
  });

  const isOpenTable = body.mode === 'open_table';
  if (isOpenTable) addPlayer(call, session.id, order, 'Pemain 1', memberId);
  const others = (isOpenTable ? (body.players ?? []) : []).map(({ label, member_customer_id }, index) => {
    const event = { new: { client_event_id: `${body.client_event_id}:${index}` } };
    const bill = billFor(call, unit.outlet_id, event, body.started_at_device);
    return addPlayer(call, session.id, bill, label, member_customer_id);
  });
  publish(unit.outlet_id, { kind: 'rental_board_changed' });
  return {
    session: sessionOf(db, session),
    order_id: order.id,
    players: others.map(({ id, order_id }) => ({ player_id: id, order_id })),
    players_held_back: 0,
  };
}

export function billFor(call: BusinessCall, outletId: string, bill: RentalBill, second: number): OrderRow {
  const { db } = call;
  if ('order_id' in bill) return openOrder(db, bill.order_id);
  const opened = {
    client_event_id: bill.new.client_event_id,
    client_created_at: new Date(second * 1000).toISOString(),
    outlet_id: outletId,
    lines: [],
  };
  const order = insertOrder(call, opened, db.get(outlets, outletId));
  announce(call, order, 'order.created');
  return order;
}

export const addPlayer = (
  { db }: BusinessCall,
  session_id: string,
  { id: order_id }: OrderRow,
  label: string,
  memberId: string | null = null,
) =>
  db.insert(rentalPlayers, {
    session_id,
    order_id,
    label,
    member_customer_id: memberId && db.get(customers, memberId).id,
    status: 'playing',
    tickets: [],
  });
