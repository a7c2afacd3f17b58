import Type, { type Static } from 'typebox';
import { Id, Money, Nullable, Time } from './fields.ts';

/** Names by locale, such as "id-ID". */
export const Names = Type.Record(Type.String(), Type.String());
export type Names = Static<typeof Names>;

/** Monday first, each day in two-hour slots from 07:00 to 23:00. */
export const AvailabilitySchedule = Type.Array(Type.Array(Type.Boolean(), { maxItems: 8 }), { maxItems: 7 });
export type AvailabilitySchedule = Static<typeof AvailabilitySchedule>;

/** Something that the business sells or keeps in stock. */
export const CatalogItem = Type.Object({
  id: Id,
  name_localized: Names,
  kind: Type.String(),
  category_id: Type.Optional(Id),
  unit_price_minor: Money,
  is_sellable: Type.Boolean({ default: true }),
  kitchen_station: Type.Optional(Type.String()),
  /** Sold out for now, until this instant. */
  temp_out_until: Nullable(Time),
  temp_out_reason: Nullable(Type.String()),
  /** Missing when it is sold at all hours. */
  availability_schedule: Type.Optional(AvailabilitySchedule),
  archived_at: Nullable(Time),
  updated_at: Time,
});
export type CatalogItem = Static<typeof CatalogItem>;

/** A size of an item. Every item has at least one. */
export const ItemVariant = Type.Object({
  id: Id,
  item_id: Id,
  name_localized: Type.Optional(Names),
  sku: Type.Optional(Type.String()),
  unit_price_minor: Money,
  archived_at: Nullable(Time),
});
export type ItemVariant = Static<typeof ItemVariant>;

export const CatalogItemList = Type.Object({ items: Type.Array(CatalogItem) });
export type CatalogItemList = Static<typeof CatalogItemList>;
