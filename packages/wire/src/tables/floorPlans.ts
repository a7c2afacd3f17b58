import type { PlanDoc } from '@meradin/domain/floorplan/plan';
import Type, { type Static } from 'typebox';
import { EventId, Nullable, Time } from '../fields.ts';

/** Its rules are those of `isPlanDoc`, which the server and the till both ask. */
const Plan = Type.Unsafe<PlanDoc>(Type.Record(Type.String(), Type.Unknown()));

/** How the rooms of an outlet are laid out; null until somebody has drawn them. */
export const FloorPlan = Type.Object({ plan: Nullable(Plan), updated_at: Nullable(Time) });
export type FloorPlan = Static<typeof FloorPlan>;

export const FloorPlanChange = Type.Object({
  client_event_id: EventId,
  plan: Plan,
  /** Of the plan that the change began with. */
  base_updated_at: Nullable(Time),
});
export type FloorPlanChange = Static<typeof FloorPlanChange>;

export const SavedFloorPlan = Type.Object({ updated_at: Time });
export type SavedFloorPlan = Static<typeof SavedFloorPlan>;

/** In which order boards and lists show the areas, by their keys. Areas that it doesn't name come after. */
export const AreaOrder = Type.Object({
  order: Type.Array(Type.String({ maxLength: 80 }), { maxItems: 100 }),
});
export type AreaOrder = Static<typeof AreaOrder>;

export const AreaOrderChange = Type.Object({ client_event_id: EventId, ...AreaOrder.properties });
export type AreaOrderChange = Static<typeof AreaOrderChange>;
