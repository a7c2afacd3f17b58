import Type, { type Static } from 'typebox';
import { Tender } from '../bills/bills.ts';
import { Amount, EventId, IdOf, Nullable } from '../fields.ts';
import { Second } from './rentalSessions.ts';

/** Hours that a member has bought ahead, and what is left of them. */
export const PrepaidLot = Type.Object({
  lot_id: IdOf('rental_kuota_lots'),
  product_id: IdOf('rental_kuota_products'),
  product_name: Type.String(),
  /** On whose units they can be played. */
  kelas_id: IdOf('rental_kelas'),
  minutes_total: Type.Integer(),
  minutes_left: Type.Integer(),
  /** What was paid for the part that is left. */
  value_left: Amount,
  /** Null: every day. */
  window_days: Nullable(Type.Integer()),
  window_start_min: Type.Integer(),
  window_end_min: Type.Integer(),
  crossing: Type.String(),
  /** The sale was taken back. */
  reversed: Type.Boolean(),
  /** Nobody has paid for it here: it was brought along from before this till. */
  taken_over: Type.Optional(Type.Boolean()),
  expires_at: Nullable(Second),
  /** By the calendar of the outlet that sold them, "2026-08-14". */
  last_day: Nullable(Type.String()),
  created_at: Second,
});
export type PrepaidLot = Static<typeof PrepaidLot>;

export const PrepaidTime = Type.Object({ lots: Type.Array(PrepaidLot) });
export type PrepaidTime = Static<typeof PrepaidTime>;

export const NewPrepaidSale = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  product_id: IdOf('rental_kuota_products'),
  /** All at once: nobody plays on credit. */
  payment: Tender,
});
export type NewPrepaidSale = Static<typeof NewPrepaidSale>;

const Reason = Type.String({ minLength: 1, maxLength: 200, pattern: '\\S' });

/** Hours that a member had on paper before there was this till. */
export const OpeningPrepaidTime = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  product_id: IdOf('rental_kuota_products'),
  minutes: Type.Integer({ minimum: 1, maximum: 60_000 }),
  reason: Reason,
});
export type OpeningPrepaidTime = Static<typeof OpeningPrepaidTime>;

export const ExtendPrepaidTime = Type.Object({
  client_event_id: EventId,
  /** Until when they are good as the till shows it: nobody adds to what a colleague has just added. */
  expires_at: Second,
  days: Type.Integer({ minimum: 1, maximum: 366 }),
  reason: Reason,
});
export type ExtendPrepaidTime = Static<typeof ExtendPrepaidTime>;
/** Hours that were brought along by mistake. */
export const RemovePrepaidTime = Type.Object({ client_event_id: EventId, reason: Reason });
export type RemovePrepaidTime = Static<typeof RemovePrepaidTime>;
export const PrepaidLotAnswer = Type.Object({ lot: PrepaidLot });
export type PrepaidLotAnswer = Static<typeof PrepaidLotAnswer>;

export const PrepaidSaleAnswer = Type.Object({
  order_id: IdOf('orders'),
  order_number: Type.String(),
  lot: PrepaidLot,
});
export type PrepaidSaleAnswer = Static<typeof PrepaidSaleAnswer>;
