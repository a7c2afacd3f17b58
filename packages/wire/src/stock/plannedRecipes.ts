import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, OneOf, Time } from '../fields.ts';

/**
 * A recipe that takes the place of today's by itself, also while every till is off. It is read and changed like the
 * recipe of a size, by its own id.
 */
export const PlannedRecipe = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  item_variant_id: IdOf('item_variants'),
  valid_from: Time,
  status: OneOf(['pending', 'applied', 'cancelled']),
  planned_by_user_id: IdOf('users'),
});
export type PlannedRecipe = Static<typeof PlannedRecipe>;

/** Begins with what goes in today. Where the size has a plan, it gets another time. */
export const PlanRecipe = Type.Object({
  parent_variant_id: IdOf('item_variants'),
  valid_from: Time,
  client_event_id: Type.Optional(EventId),
});
export type PlanRecipe = Static<typeof PlanRecipe>;
