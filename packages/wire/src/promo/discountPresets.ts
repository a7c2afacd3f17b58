import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, Nullable, OneOf, Time } from '../fields.ts';

/** A discount that a cashier gives with one tap. */
export const DiscountPreset = Type.Object({
  id: Id,
  name: Type.String(),
  kind: OneOf(['percent', 'amount']),
  /** The percent, or the amount in rupiah, as the owner typed it. */
  value: Type.String(),
  /** What a percent gives at most; null or 0 for no limit. */
  max_discount_minor: Nullable(Amount),
  sort_order: Type.Integer(),
  archived_at: Nullable(Time),
});
export type DiscountPreset = Static<typeof DiscountPreset>;

export const DiscountPresetList = Type.Object({ discount_presets: Type.Array(DiscountPreset) });
export type DiscountPresetList = Static<typeof DiscountPresetList>;

const own = {
  name: Type.String({ minLength: 1, maxLength: 60, pattern: '\\S' }),
  kind: DiscountPreset.properties.kind,
  value: Type.String({ pattern: '^\\d{1,12}(\\.\\d{1,2})?$' }),
  max_discount_minor: Type.Optional(Nullable(Amount)),
};
export const NewDiscountPreset = Type.Object({ client_event_id: Type.Optional(EventId), ...own });
export type NewDiscountPreset = Static<typeof NewDiscountPreset>;
export const DiscountPresetChange = Type.Partial(Type.Object({ ...own, sort_order: Type.Integer() }));
