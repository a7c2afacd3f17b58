import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { atOnce, type Steps } from '../platform/steps';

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

/** So many items between two moments at which others may work. */
const AT_A_TIME = 500;

export const buildCatalogMaps = (...from: Parameters<typeof buildingMaps>) => atOnce(buildingMaps(...from));

export function* buildingMaps(
  items: readonly CatalogItem[],
  categories: readonly CatalogCategory[],
): Steps<CatalogMaps> {
  const itemsById = new Map<string, CatalogItem>();
  const knownItemsById = new Map<string, CatalogItem>();
  for (const [index, item] of items.entries()) {
    if (index % AT_A_TIME === 0) yield;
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
