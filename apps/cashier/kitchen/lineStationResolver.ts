import { resolveStation } from '@meradin/domain/kitchen/station';
import type { CatalogMaps } from '../catalog/catalogMaps';
import { catalogItemFinder } from './catalogItemFinder';

/** Where each line is made, by its item or only its size; empty for the main kitchen, and without a catalog. */
export function lineStationResolver(catalog: CatalogMaps | null) {
  const find = catalog && catalogItemFinder(catalog);
  return (itemId: string | undefined, variantId?: string | null): string => {
    const item = find?.(itemId, variantId);
    return item && catalog
      ? resolveStation(item.kitchen_station, item.category_id, catalog.categoriesById)
      : '';
  };
}
