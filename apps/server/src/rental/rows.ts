import { Id, Nullable } from '@meradin/wire/fields';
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

export const rentalSessions = table(
  'rental_sessions',
  Type.Object({
    id: Id,
    outlet_id: Id,
    table_id: Id,
    order_id: Id,
    status: RentalSession.properties.status,
    mode: start.mode,
    package_id: start.package_id,
    member_customer_id: Nullable(Id),
    guest_name: Nullable(Type.String()),
    kuota_lot_ids: start.kuota_lot_ids,
    /** As the till that started it had agreed them with the guest. */
    terms: start.terms,
    snapshot: start.snapshot,
    started_at: Second,
    stopped_at: Nullable(Second),
    /** Whose write the session shows: who comes too late is told. */
    changed_by_device_id: Nullable(Id),
  }),
  {
    indexes: [
      ['table_id', 'status'],
      ['outlet_id', 'status'],
    ],
  },
);
export type RentalSessionRow = RowOf<typeof rentalSessions>;

export const rentalEvents = table(
  'rental_events',
  Type.Object({
    id: Id,
    session_id: Id,
    client_event_id: Type.String(),
    type: Type.String(),
    at: Second,
    device_id: Nullable(Id),
    payload: RentalRecordEvent.properties.payload,
  }),
  { indexes: [['session_id', 'at']] },
);

export const rentalPlayers = table(
  'rental_players',
  Type.Object({ ...RentalPlayer.properties, session_id: Id, member_customer_id: Nullable(Id) }),
  { indexes: [['session_id']] },
);
