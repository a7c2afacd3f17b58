import Type, { type Static } from 'typebox';
import { EventId, Id, Nullable, OneOf } from '../fields.ts';

/** The clock of a session counts in seconds since 1970. */
export const Second = Type.Integer({ minimum: 0 });
const Label = Type.String({ minLength: 1, maxLength: 64 });
/** Price rules as the till applied them; they are kept as they came. */
const Rules = Type.Record(Type.String(), Type.Unknown());

export const RentalMode = OneOf(['package', 'open', 'open_table']);

/** What every write of a till says about itself. */
const Written = {
  client_event_id: EventId,
  device_id: Type.Optional(Nullable(Id)),
  device_sent_at: Second,
  authored_offline: Type.Optional(Type.Boolean()),
};

/** An open bill, or the event that makes one. */
const Bill = Type.Union([
  Type.Object({ order_id: Id }),
  Type.Object({ new: Type.Object({ client_event_id: EventId }) }),
]);
export type RentalBill = Static<typeof Bill>;

export const NewRentalSession = Type.Object({
  ...Written,
  session_id: Id,
  table_id: Id,
  mode: RentalMode,
  package_id: Type.Optional(Nullable(Type.String())),
  member_customer_id: Type.Optional(Nullable(Id)),
  guest_name: Type.Optional(Nullable(Type.String({ maxLength: 200 }))),
  kuota_lot_ids: Type.Optional(Type.Array(Type.String())),
  started_at_device: Second,
  alarm_at: Type.Optional(Nullable(Second)),
  terms: Rules,
  snapshot: Type.Optional(Nullable(Rules)),
  bill: Bill,
  /** Of an open table, beside the one whose bill it is. Each gets a bill of their own. */
  players: Type.Optional(
    Type.Array(Type.Object({ label: Label, member_customer_id: Type.Optional(Nullable(Id)) }), {
      maxItems: 20,
    }),
  ),
});
export type NewRentalSession = Static<typeof NewRentalSession>;

export const RentalPlayer = Type.Object({
  id: Id,
  label: Label,
  order_id: Id,
  status: OneOf(['playing', 'moved', 'left']),
  tickets: Type.Array(Type.Object({ sold_at: Second, package_id: Type.String() })),
});
export type RentalPlayer = Static<typeof RentalPlayer>;

export const RentalRecordEvent = Type.Object({
  type: Type.String(),
  at: Second,
  deviceId: Nullable(Id),
  payload: Rules,
});
export type RentalRecordEvent = Static<typeof RentalRecordEvent>;

const RentalStatus = OneOf(['running', 'paused', 'stopped', 'voided']);

export const RentalSession = Type.Object({
  id: Id,
  table_id: Id,
  order_id: Id,
  order_number: Type.String(),
  status: RentalStatus,
  stopped_at: Nullable(Second),
  member_customer_id: Nullable(Id),
  guest_name: Nullable(Type.String()),
  players: Type.Array(RentalPlayer),
  record: Type.Object({
    startedAt: Second,
    mode: RentalMode,
    status: RentalStatus,
    terms: Rules,
    snapshot: Nullable(Rules),
    events: Type.Array(RentalRecordEvent),
  }),
});
export type RentalSession = Static<typeof RentalSession>;

export const StartedRental = Type.Object({
  session: RentalSession,
  order_id: Id,
  /** In the order in which the start named them. */
  players: Type.Array(Type.Object({ player_id: Id, order_id: Id })),
  /** How many of them the server did not take. */
  players_held_back: Type.Integer(),
});
export type StartedRental = Static<typeof StartedRental>;

export const RentalEventType = OneOf([
  'pause',
  'resume',
  'extend',
  'shorten',
  'alarm_set',
  'alarm_clear',
  'extend_undo',
  'ask',
  'ack',
  'member',
  'move',
  'discount_hold',
  'discount_clear',
  'still_playing',
  'undo',
]);
export type RentalEventType = Static<typeof RentalEventType>;

/** Further fields depend on the type and are kept as they came. */
export const NewRentalEvent = Type.Intersect([
  Type.Object({ ...Written, type: RentalEventType, device_time: Second }),
  Rules,
]);
export type NewRentalEvent = Static<typeof NewRentalEvent>;

export const StopRental = Type.Object({
  ...Written,
  stopped_at_device: Second,
  /** What the till worked out, for comparing. */
  device_result: Type.Optional(Nullable(Rules)),
  billed_start_id: Type.Optional(Nullable(Type.String())),
});
export type StopRental = Static<typeof StopRental>;

export const NewRentalTicket = Type.Object({
  ...Written,
  player: Type.Union([
    Type.Object({ id: Id }),
    Type.Object({
      new: Type.Object({
        label: Label,
        member_customer_id: Type.Optional(Nullable(Id)),
        order_id: Type.Optional(Id),
        /** Of a new bill. */
        client_event_id: Type.Optional(EventId),
      }),
    }),
  ]),
  package_id: Type.String(),
  sold_at_device: Second,
});
export type NewRentalTicket = Static<typeof NewRentalTicket>;

export const SoldRentalTicket = Type.Object({ player_id: Id, order_id: Id });
export type SoldRentalTicket = Static<typeof SoldRentalTicket>;
