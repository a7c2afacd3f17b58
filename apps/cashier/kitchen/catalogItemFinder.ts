import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CatalogMaps, StationItem } from '../catalog/catalogMaps';

/** Of something that isn't sold by itself, only the name and the station are known. */
export type FoundItem = StationItem &
  Partial<Pick<CatalogItem, 'id' | 'kind' | 'weight_unit_label' | 'dual_unit'>>;

/** Finds the item of a line that names it, or only its size. */
export function catalogItemFinder({ itemsById, stationItemsById }: CatalogMaps) {
  let itemIdOfVariant: Map<string, string> | undefined;
  const indexVariants = () => {
    const index = new Map<string, string>();
    // What is sold comes last and wins.
    for (const items of [stationItemsById, itemsById])
      items?.forEach(({ sole_variant_id, variants = [] }: StationItem, id: string) => {
        if (sole_variant_id) index.set(sole_variant_id, id);
        for (const variant of variants) index.set(variant.id, id);
      });
    return index;
  };

  return (itemId: string | undefined, variantId?: string | null): FoundItem | undefined => {
    let id = itemId;
    if (!id && variantId) {
      itemIdOfVariant ??= indexVariants();
      id = itemIdOfVariant.get(variantId);
    }
    return id ? (itemsById.get(id) ?? stationItemsById?.get(id)) : undefined;
  };
}
