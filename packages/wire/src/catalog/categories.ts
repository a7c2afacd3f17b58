import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, Time } from '../fields.ts';
import { Names } from './items.ts';

/** Groups items into the chips above a sell grid. */
export const CatalogCategory = Type.Object({
  id: Id,
  name_localized: Names,
  display_order: Type.Integer(),
  parent_id: Type.Optional(IdOf('categories')),
  /** Where its items are made, unless an item says otherwise. */
  kitchen_station: Type.Optional(Type.String()),
  archived_at: Type.Optional(Time),
});
export type CatalogCategory = Static<typeof CatalogCategory>;

export const CatalogCategoryList = Type.Object({ categories: Type.Array(CatalogCategory) });
export type CatalogCategoryList = Static<typeof CatalogCategoryList>;

export const NewCategory = Type.Object({
  name_localized: Names,
  /** The last one when missing. */
  display_order: Type.Optional(Type.Integer()),
  parent_id: Type.Optional(IdOf('categories')),
  kitchen_station: Type.Optional(Type.String()),
  client_event_id: Type.Optional(EventId),
});
export type NewCategory = Static<typeof NewCategory>;

/** null empties a field. */
export const CategoryChange = Type.Object({
  name_localized: Type.Optional(Names),
  display_order: Type.Optional(Type.Integer()),
  parent_id: Type.Optional(Nullable(IdOf('categories'))),
  kitchen_station: Type.Optional(Nullable(Type.String())),
  archived_at: Type.Optional(Nullable(Time)),
});
export type CategoryChange = Static<typeof CategoryChange>;
