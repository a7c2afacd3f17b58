import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, OrNone, Time } from '../fields.ts';
import { BusinessDate } from './serviceStaff.ts';

/** How the wait of somebody ends who isn't served. */
const EndStatus = OneOf(['left', 'no_show']);
const QueueStatus = OneOf(['waiting', 'called', 'served', 'left', 'no_show']);
const QueueNumber = Type.Integer({ minimum: 1, maximum: 9999 });
const Text = Type.String({ maxLength: 200 });

/** A walk-in customer who waits to be served. */
export const QueueEntry = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  business_date: BusinessDate,
  queue_no: QueueNumber,
  customer_name: Nullable(Text),
  customer_id: Nullable(IdOf('customers')),
  wanted_staff_id: Nullable(IdOf('service_staff')),
  wanted_item_ids: Type.Array(IdOf('items')),
  status: QueueStatus,
  joined_at: Time,
  called_at: Nullable(Time),
  called_staff_id: Nullable(IdOf('service_staff')),
  called_device_id: Nullable(IdOf('devices')),
  /** Who came in last at the till that called. */
  called_device_name: Type.Optional(Nullable(Type.String())),
  /** The sale that served them. */
  order_id: Nullable(IdOf('orders')),
  /** Of whoever has paid first: who works for them, and until when. */
  served_by: Type.Optional(Type.Array(Type.Object({ staff_id: IdOf('service_staff'), until: Time }))),
  ended_at: Nullable(Time),
  end_reason: Nullable(Text),
  /** "number_collided": somebody else was told the same number. */
  flags: Type.Array(Type.String()),
});
export type QueueEntry = Static<typeof QueueEntry>;

/** Who serves at a till now, and until when as far as that is known. */
const BusyStaff = { staff_id: IdOf('service_staff'), since: Time, est_until: Nullable(Time) };

export const QueueQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const QueueView = Type.Object({
  business_date: BusinessDate,
  /** The first number of a day. */
  number_start: Type.Integer(),
  entries: Type.Array(QueueEntry),
  /** Called on an earlier day, and nobody has said what became of them. */
  stale_open: Type.Array(QueueEntry),
  /** Called at one till and paid at another, this week: the first one may still have their ticket. */
  paid_elsewhere: Type.Optional(
    Type.Array(
      Type.Object({
        ...QueueEntry.properties,
        paid_items: Type.Array(Type.Object({ item_id: OrNone(IdOf('items')), quantity: Type.Number() })),
      }),
    ),
  ),
  busy: Type.Array(
    Type.Object({
      ...BusyStaff,
      /** Null for work without a ticket: it is paid, or on what a customer has left. */
      device_id: Nullable(IdOf('devices')),
      device_name: Type.Optional(Nullable(Type.String())),
    }),
  ),
});
export type QueueView = Static<typeof QueueView>;

/** All of the till's, each time; an empty list when nobody serves there. */
export const TellBusy = Type.Object({
  outlet_id: IdOf('outlets'),
  device_id: IdOf('devices'),
  busy: Type.Array(Type.Object(BusyStaff), { maxItems: 200 }),
});
export type TellBusy = Static<typeof TellBusy>;

export const JoinQueue = Type.Object({
  id: Id,
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  queued: Type.Optional(Type.Boolean()),
  customer_name: Type.Optional(Nullable(Text)),
  customer_id: Type.Optional(Nullable(IdOf('customers'))),
  wanted_staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
  wanted_item_ids: Type.Optional(Type.Array(IdOf('items'), { maxItems: 100 })),
  joined_at: Type.Optional(Time),
  /** The customer holds this number already: the till gave it without the server. */
  queue_no: Type.Optional(QueueNumber),
  offline: Type.Optional(Type.Boolean()),
});
export type JoinQueue = Static<typeof JoinQueue>;

export const CallQueueEntry = Type.Object({
  client_event_id: EventId,
  staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
  device_id: Type.Optional(Nullable(IdOf('devices'))),
  called_at: Type.Optional(Time),
});
export type CallQueueEntry = Static<typeof CallQueueEntry>;

export const EndQueueEntry = Type.Object({
  client_event_id: EventId,
  status: EndStatus,
  reason: Type.Optional(Nullable(Text)),
});
export type EndQueueEntry = Static<typeof EndQueueEntry>;

export const RestoreQueueEntry = Type.Object({ client_event_id: EventId });
export type RestoreQueueEntry = Static<typeof RestoreQueueEntry>;

export const QueueEntryAnswer = Type.Object({ entry: QueueEntry });
export type QueueEntryAnswer = Static<typeof QueueEntryAnswer>;

export const QueueSettings = Type.Object({ number_start: Type.Integer() });
export type QueueSettings = Static<typeof QueueSettings>;
