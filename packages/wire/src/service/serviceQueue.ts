import Type, { type Static } from 'typebox';
import { EventId, Id, Nullable, Time } from '../fields.ts';
import { BusinessDate } from './serviceStaff.ts';

/** "waiting", "called", or how it ended, such as "served". */
const QueueStatus = Type.String({ minLength: 1, maxLength: 40 });
const QueueNumber = Type.Integer({ minimum: 1, maximum: 9999 });
const Text = Type.String({ maxLength: 200 });

/** A walk-in customer who waits to be served. */
export const QueueEntry = Type.Object({
  id: Id,
  outlet_id: Id,
  business_date: BusinessDate,
  queue_no: QueueNumber,
  customer_name: Nullable(Text),
  customer_id: Nullable(Id),
  wanted_staff_id: Nullable(Id),
  wanted_item_ids: Type.Array(Id),
  status: QueueStatus,
  joined_at: Time,
  called_at: Nullable(Time),
  called_staff_id: Nullable(Id),
  called_device_id: Nullable(Id),
  ended_at: Nullable(Time),
  end_reason: Nullable(Text),
});
export type QueueEntry = Static<typeof QueueEntry>;

export const JoinQueue = Type.Object({
  id: Id,
  client_event_id: EventId,
  outlet_id: Id,
  queued: Type.Optional(Type.Boolean()),
  customer_name: Type.Optional(Nullable(Text)),
  customer_id: Type.Optional(Nullable(Id)),
  wanted_staff_id: Type.Optional(Nullable(Id)),
  wanted_item_ids: Type.Optional(Type.Array(Id)),
  joined_at: Type.Optional(Time),
  /** The customer holds this number already: the till gave it without the server. */
  queue_no: Type.Optional(QueueNumber),
  offline: Type.Optional(Type.Boolean()),
});
export type JoinQueue = Static<typeof JoinQueue>;

export const CallQueueEntry = Type.Object({
  client_event_id: EventId,
  staff_id: Type.Optional(Nullable(Id)),
  device_id: Type.Optional(Nullable(Id)),
  called_at: Type.Optional(Time),
});

export const EndQueueEntry = Type.Object({
  client_event_id: EventId,
  status: QueueStatus,
  reason: Type.Optional(Nullable(Text)),
});

export const RestoreQueueEntry = Type.Object({ client_event_id: EventId });

export const QueueEntryAnswer = Type.Object({ entry: QueueEntry });
export type QueueEntryAnswer = Static<typeof QueueEntryAnswer>;
