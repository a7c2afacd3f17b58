import { Nullable } from '@meradin/wire/fields';
import { AvailabilitySchedule, CatalogItem, CatalogItemList, ItemVariant } from '@meradin/wire/items';
import Type from 'typebox';
import { resource } from './core/resource.ts';
import { table } from './core/table.ts';

export const items = table(
  'items',
  Type.Object({ ...CatalogItem.properties, availability_schedule: Nullable(AvailabilitySchedule) }),
);
export const itemVariants = table('item_variants', ItemVariant, { indexes: [['item_id']] });

export const itemRoutes = resource('items', (route) => {
  route.get('/v1/items', { answer: CatalogItemList }, ({ db }) => ({
    items: db.list(items).map(({ availability_schedule, ...item }) => ({
      ...item,
      // A phone takes even null for a schedule.
      ...(availability_schedule && { availability_schedule }),
    })),
  }));
});
