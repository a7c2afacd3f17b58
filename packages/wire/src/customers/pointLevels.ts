import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { Amount, Id, IdOf, Nullable, Time } from '../fields.ts';

/** From so much spent on, a member earns points faster. Not the kind of member that people choose by hand. */
export const NewPointLevel = Type.Object({
  name_localized: Names,
  threshold_amount: Amount,
  /** "1.50" */
  earn_multiplier: Type.String({ pattern: '^(?!0+\\.00)\\d{1,2}\\.\\d{2}$' }),
});
export type NewPointLevel = Static<typeof NewPointLevel>;

export const PointLevel = Type.Object({
  id: Id,
  loyalty_program_id: IdOf('loyalty_programs'),
  archived_at: Nullable(Time),
  ...NewPointLevel.properties,
});
export type PointLevel = Static<typeof PointLevel>;

/** The lowest first. */
export const PointLevelList = Type.Object({ tiers: Type.Array(PointLevel) });
export type PointLevelList = Static<typeof PointLevelList>;
