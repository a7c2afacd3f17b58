import Type, { type Static } from 'typebox';
import { Settlement, Tender } from '../bills/bills.ts';
import { EventId, Id, Nullable, OneOf, Time } from '../fields.ts';
import { TitipanWorkers } from './titipanBlock.ts';
import { TitipanStatus } from './titipanRow.ts';

/** What every write about goods left with the business says of itself. */
const Written = {
  client_event_id: EventId,
  queued: Type.Optional(Type.Boolean()),
  device_id: Type.Optional(Id),
  client_created_at: Type.Optional(Time),
  device_sent_at_ms: Type.Optional(Type.Number()),
};

export const MoveTitipan = Type.Object({
  ...Written,
  to: OneOf(['started', 'ready']),
  people: Type.Optional(TitipanWorkers),
});
export type MoveTitipan = Static<typeof MoveTitipan>;

export const TitipanLinesReady = Type.Object({
  ...Written,
  /** How much of the goods is ready after this write. */
  goods_ready_qty: Type.Union([Type.Number({ minimum: 0 }), Type.String({ pattern: '^\\d+([.]\\d+)?$' })]),
});
export type TitipanLinesReady = Static<typeof TitipanLinesReady>;

export const TitipanPickup = Type.Object({
  ...Written,
  /** How many bags leave now. */
  bags: Type.Integer({ minimum: 1, maximum: 10_000 }),
});
export type TitipanPickup = Static<typeof TitipanPickup>;

export const CollectTitipan = Type.Object({
  ...Written,
  payment: Tender,
  payments: Type.Optional(Type.Array(Tender)),
  bon: Settlement.bon,
});
export type CollectTitipan = Static<typeof CollectTitipan>;

export const CollectedTitipan = Type.Object({
  order_number: Type.String(),
  /** Someone else had handed the goods over before: what was paid now was paid twice. */
  already_collected: Type.Boolean(),
});
export type CollectedTitipan = Static<typeof CollectedTitipan>;

/** How far the goods of an order are, and what was agreed on when they were taken in. */
export const TitipanState = Type.Object({
  /** That of the order. */
  id: Id,
  status: TitipanStatus,
  status_changed_at: Time,
  people: Type.Optional(TitipanWorkers),
  goods_ready_qty: Nullable(Type.String()),
  bags_collected: Type.Integer(),
});
export type TitipanState = Static<typeof TitipanState>;
