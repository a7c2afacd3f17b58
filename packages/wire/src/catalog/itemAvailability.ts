import Type, { type Static } from 'typebox';
import { EventId, IdOf, Nullable, Time } from '../fields.ts';
import { SellingPeriod } from './items.ts';

export const MarkTempOut = Type.Object({
  client_event_id: Type.Optional(EventId),
  reason: Type.Optional(Nullable(Type.String({ maxLength: 400 }))),
  until: Type.Optional(Time),
  /**
   * Where it is sold out; without one, in the whole business. Without `until`, the item is back when this outlet's next
   * business day begins.
   */
  outlet_id: Type.Optional(IdOf('outlets')),
});
export type MarkTempOut = Static<typeof MarkTempOut>;

export const ClearTempOut = Type.Object({
  client_event_id: Type.Optional(EventId),
  /** Where it is sold again; without one, everywhere. */
  outlet_id: Type.Optional(IdOf('outlets')),
});

export const TempOut = Type.Object({
  temp_out_until: Nullable(Time),
  temp_out_reason: Nullable(Type.String()),
});
export type TempOut = Static<typeof TempOut>;

export const SetAvailabilitySchedule = Type.Object({
  client_event_id: Type.Optional(EventId),
  /** Null sells it at all hours again. */
  schedule: Nullable(
    Type.Array(Type.Array(Type.Boolean(), { minItems: 8, maxItems: 8 }), { minItems: 7, maxItems: 7 }),
  ),
});
export type SetAvailabilitySchedule = Static<typeof SetAvailabilitySchedule>;

export const AvailabilityPeriod = Type.Object({ ...SellingPeriod.properties, item_id: IdOf('items') });
export type AvailabilityPeriod = Static<typeof AvailabilityPeriod>;

export const NewAvailabilityPeriod = Type.Object({
  client_event_id: Type.Optional(EventId),
  label: Type.String({ maxLength: 200 }),
  starts_at: Type.String({ minLength: 1, maxLength: 40 }),
  ends_at: Type.String({ minLength: 1, maxLength: 40 }),
});
export type NewAvailabilityPeriod = Static<typeof NewAvailabilityPeriod>;

export const AvailabilityPeriodList = Type.Object({ periods: Type.Array(AvailabilityPeriod) });
