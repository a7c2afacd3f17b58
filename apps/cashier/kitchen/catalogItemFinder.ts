import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CatalogMaps } from '../catalog/catalogMaps';

/** Finds the item of a line that names it, or only its size. */
export function catalogItemFinder({ itemsById, knownItemsById }: CatalogMaps) {
  let itemIdOfVariant: Map<string, string> | undefined;
  const indexVariants = () => {
    const index = new Map<string, string>();
    // What is sold comes last and wins.
    for (const items of [knownItemsById, itemsById])
      for (const { id, sole_variant_id, variants = [] } of items.values()) {
        if (sole_variant_id) index.set(sole_variant_id, id);
        for (const variant of variants) index.set(variant.id, id);
      }
    return index;
  };

  return (itemId: string | undefined, variantId?: string | null): CatalogItem | undefined => {
    let id = itemId;
    if (!id && variantId) {
      itemIdOfVariant ??= indexVariants();
      id = itemIdOfVariant.get(variantId);
    }
    return id ? knownItemsById.get(id) : undefined;
  };
}
