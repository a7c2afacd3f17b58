import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { Id, IdOf } from '../fields.ts';

/** Which part of the kitchen makes what. An empty station is the main kitchen. */
export const StationBoard = Type.Object({
  stations: Type.Array(Type.Object({ name: Type.String(), menu_count: Type.Integer() })),
  categories: Type.Array(
    Type.Object({
      id: Id,
      name_localized: Names,
      own_station: Type.String(),
      /** Its own, or the one of a category above it. */
      effective_station: Type.String(),
      parent_id: Type.Optional(IdOf('categories')),
      /** Its items that go where the category goes. */
      in_station_count: Type.Integer(),
      item_count: Type.Integer(),
    }),
  ),
  /** Items that don't go where their category goes. */
  item_overrides: Type.Array(
    Type.Object({
      item_id: IdOf('items'),
      station: Type.String(),
      category_id: Type.Optional(IdOf('categories')),
      name_localized: Names,
    }),
  ),
  unassigned_count: Type.Integer(),
});
export type StationBoard = Static<typeof StationBoard>;

/** Longer names are refused with a reason of their own. */
const Name = Type.String({ maxLength: 400 });

export const NewStation = Type.Object({ name: Name });
export const RenamedStation = Type.Object({ name: Name, new_name: Name });
export const RemovedStation = Type.Object({ name: Name });
export const StationAssignment = Type.Object({
  station: Name,
  category_ids: Type.Array(IdOf('categories'), { maxItems: 1000 }),
  item_ids: Type.Array(IdOf('items'), { maxItems: 20_000 }),
});
