import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';

/** What a kitchen ticket needs of something that isn't sold by itself, such as a part of a bundle. */
export interface StationItem
  extends Pick<CatalogItem, 'name_localized' | 'kitchen_station' | 'category_id' | 'sole_variant_id'> {
  variants?: { id: string }[];
}

/** What a till may sell, by id, in the order of the server's lists. */
export interface CatalogMaps {
  itemsById: ReadonlyMap<string, CatalogItem>;
  categoriesById: ReadonlyMap<string, CatalogCategory>;
  stationItemsById?: ReadonlyMap<string, StationItem>;
}

export function buildCatalogMaps(
  items: readonly CatalogItem[],
  categories: readonly CatalogCategory[],
): CatalogMaps {
  const itemsById = new Map<string, CatalogItem>();
  const stationItemsById = new Map<string, StationItem>();
  for (const item of items) {
    if (item.archived_at) continue;
    if (item.is_sellable) itemsById.set(item.id, item);
    else stationItemsById.set(item.id, stationItemOf(item));
  }
  const present = categories.filter(({ archived_at }) => !archived_at);
  return {
    itemsById,
    stationItemsById,
    categoriesById: new Map(present.map((category) => [category.id, category])),
  };
}

const stationItemOf = (item: CatalogItem): StationItem => ({
  name_localized: item.name_localized,
  ...(item.kitchen_station && { kitchen_station: item.kitchen_station }),
  ...(item.category_id && { category_id: item.category_id }),
  ...(item.sole_variant_id && { sole_variant_id: item.sole_variant_id }),
  ...(item.variants?.length && { variants: item.variants.map(({ id }) => ({ id })) }),
});

export const liveItemCountOf = (items: readonly CatalogItem[]): number =>
  items.reduce((count, { archived_at }) => (archived_at ? count : count + 1), 0);
