import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Money } from '../fields.ts';

const Pick = Type.Integer({ minimum: 0, maximum: 1000 });

/** What may be picked for a slot: one size of another item. */
export const BundleSlotOption = Type.Object({
  id: Id,
  item_variant_id: IdOf('item_variants'),
  upcharge_minor: Money,
  display_order: Type.Integer(),
  item_id: Type.Optional(IdOf('items')),
  item_name: Type.Optional(Type.String()),
  variant_sku: Type.Optional(Type.String()),
});
export type BundleSlotOption = Static<typeof BundleSlotOption>;

/** A choice that comes with a bundle, such as one main course or up to two drinks. */
export const BundleSlot = Type.Object({
  id: Id,
  name: Type.String(),
  min_pick: Pick,
  max_pick: Pick,
  display_order: Type.Integer(),
  options: Type.Array(BundleSlotOption),
});
export type BundleSlot = Static<typeof BundleSlot>;

export const BundleSlotList = Type.Object({ bundle_slots: Type.Array(BundleSlot) });

const Order = Type.Optional(Type.Integer({ minimum: 0, maximum: 1_000_000 }));
const Event = Type.Optional(EventId);

export const NewBundleSlot = Type.Object({
  client_event_id: Event,
  name: Type.String({ minLength: 1, maxLength: 200 }),
  min_pick: Pick,
  max_pick: Pick,
  display_order: Order,
});
export type NewBundleSlot = Static<typeof NewBundleSlot>;

export const ChangeBundleSlot = Type.Partial(NewBundleSlot);
export type ChangeBundleSlot = Static<typeof ChangeBundleSlot>;

export const NewBundleSlotOption = Type.Object({
  client_event_id: Event,
  item_variant_id: IdOf('item_variants'),
  upcharge_minor: Amount,
  display_order: Order,
});
export type NewBundleSlotOption = Static<typeof NewBundleSlotOption>;

export const ChangeBundleSlotOption = Type.Partial(Type.Omit(NewBundleSlotOption, ['item_variant_id']));
export type ChangeBundleSlotOption = Static<typeof ChangeBundleSlotOption>;

export const Created = Type.Object({ id: Id });
