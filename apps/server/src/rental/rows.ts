import { EventId, Id, IdOf, Nullable } from '@meradin/wire/fields';
import {
  NewRentalSession,
  RentalPlayer,
  RentalRecordEvent,
  RentalSession,
  Second,
} from '@meradin/wire/rental/rentalSessions';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

const start = NewRentalSession.properties;
const { id, label, order_id, status, tickets, left_at } = RentalPlayer.properties;

export const rentalSessions = table(
  'rental_sessions',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    table_id: IdOf('floor_tables'),
    order_id: IdOf('orders'),
    /** The bill was made for it, and goes with it when the start is taken back. */
    made_bill: Type.Optional(Type.Boolean()),
    status: RentalSession.properties.status,
    conflict_of: Nullable(IdOf('rental_sessions')),
    mode: start.mode,
    package_id: start.package_id,
    member_customer_id: Nullable(IdOf('customers')),
    member_at_start: Type.Optional(Type.Boolean()),
    guest_name: Nullable(Type.String()),
    started_by: Type.Optional(IdOf('users')),
    kuota_lot_ids: start.kuota_lot_ids,
    /** Frozen when it started: a later change of prices never touches it. */
    terms: start.terms,
    snapshot: start.snapshot,
    started_at: Second,
    stopped_at: Nullable(Second),
    /** Closing time ended it, and its time stands on no bill yet. */
    unbilled: Type.Optional(Type.Boolean()),
    time_line_ids: Type.Optional(Type.Array(IdOf('order_items'))),
    alarm_at: Nullable(Second),
    /** Whose write the session shows: who comes too late is told. */
    changed_by_device_id: Nullable(IdOf('devices')),
  }),
  {
    indexes: [
      ['table_id', 'status', 'stopped_at'],
      ['outlet_id', 'status', 'stopped_at'],
      ['status'],
      ['unbilled', 'status', 'outlet_id'],
      ['order_id'],
    ],
  },
);
export type RentalSessionRow = RowOf<typeof rentalSessions>;

/** As stored. Who plays now, only `whoPlays` can say: closing time ends a session while nobody looks. */
export const LIVE: RentalSessionRow['status'][] = ['running', 'paused', 'conflicted'];

export const rentalEvents = table(
  'rental_events',
  Type.Object({
    id: Id,
    session_id: IdOf('rental_sessions'),
    client_event_id: EventId,
    type: Type.String(),
    at: Second,
    device_id: Nullable(IdOf('devices')),
    payload: RentalRecordEvent.properties.payload,
  }),
  { indexes: [['session_id', 'at'], ['client_event_id']] },
);

export const rentalPlayers = table(
  'rental_players',
  Type.Object({
    id,
    label,
    order_id,
    status,
    tickets,
    left_at,
    session_id: IdOf('rental_sessions'),
    /** When time ended that they had paid for, and that counts for nothing they buy now. */
    covered_until: Type.Optional(Nullable(Second)),
    member_customer_id: Nullable(IdOf('customers')),
  }),
  { indexes: [['session_id'], ['order_id']] },
);
export type RentalPlayerRow = RowOf<typeof rentalPlayers>;
