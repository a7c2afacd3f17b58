import Type, { type Static } from 'typebox';
import { Id, IdOf, Nullable, Time } from '../fields.ts';

/** One thing about an item that somebody has changed. */
export const ItemHistoryEntry = Type.Object({
  id: Id,
  /** Such as "unit_price_minor", or "channel_price" with the channel in `about`. */
  field: Type.String(),
  /** Missing: of the item itself. */
  item_variant_id: Nullable(IdOf('item_variants')),
  about: Type.Optional(Nullable(Type.Record(Type.String(), Type.String()))),
  from: Type.Unknown(),
  to: Type.Unknown(),
  user_name: Type.String(),
  changed_at: Time,
});
export type ItemHistoryEntry = Static<typeof ItemHistoryEntry>;

export const ItemHistory = Type.Object({ entries: Type.Array(ItemHistoryEntry) });
export type ItemHistory = Static<typeof ItemHistory>;
