import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';

export interface CatalogMaps {
  /** What a till may sell, in the order of the server's list. */
  itemsById: ReadonlyMap<string, CatalogItem>;
  /**
   * Everything that a line may name: also parts of bundles, and what has been taken off the menu since it was ordered.
   * Its taxes, its name and its station are asked here.
   */
  knownItemsById: ReadonlyMap<string, CatalogItem>;
  categoriesById: ReadonlyMap<string, CatalogCategory>;
}

export function buildCatalogMaps(
  items: readonly CatalogItem[],
  categories: readonly CatalogCategory[],
): CatalogMaps {
  const itemsById = new Map<string, CatalogItem>();
  const knownItemsById = new Map<string, CatalogItem>();
  for (const item of items) {
    knownItemsById.set(item.id, item);
    if (item.is_sellable && !item.archived_at) itemsById.set(item.id, item);
  }
  const present = categories.filter(({ archived_at }) => !archived_at);
  return {
    itemsById,
    knownItemsById,
    categoriesById: new Map(present.map((category) => [category.id, category])),
  };
}

export const liveItemCountOf = (items: readonly CatalogItem[]): number =>
  items.reduce((count, { archived_at }) => (archived_at ? count : count + 1), 0);
