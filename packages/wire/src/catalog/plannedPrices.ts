import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LARGEST_AMOUNT, Nullable, OneOf, Time } from '../fields.ts';

/** A price that takes over by itself, also while every till is off. */
export const PlannedPrice = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  item_variant_id: IdOf('item_variants'),
  new_unit_price_minor: Amount,
  effective_at: Time,
  status: OneOf(['pending', 'applied', 'cancelled']),
  planned_by_user_id: IdOf('users'),
  settled_at: Nullable(Time),
});
export type PlannedPrice = Static<typeof PlannedPrice>;

export const NewPlannedPrice = Type.Object({
  /** May be left out for an item that has only one. */
  item_variant_id: Type.Optional(IdOf('item_variants')),
  new_unit_price_minor: Type.Integer({ minimum: 1, maximum: LARGEST_AMOUNT }),
  effective_at: Time,
  client_event_id: Type.Optional(EventId),
});
export type NewPlannedPrice = Static<typeof NewPlannedPrice>;

export const PlannedPriceList = Type.Object({ scheduled_prices: Type.Array(PlannedPrice) });
export type PlannedPriceList = Static<typeof PlannedPriceList>;
