import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { createStore, useStore } from '../../../platform/createStore';
import { selectableVariants } from '../../variantLabel';

/** Whose recipe is looked at: it stays while the person looks at another tab. */
const chosen = createStore('');
export const chooseSize = chosen.set;

/** The chosen size of an item, else its first. */
export function useRecipeSize(item: CatalogItem | undefined): ItemVariant | undefined {
  const id = useStore(chosen);
  const sizes = selectableVariants(item?.variants ?? []);
  return sizes.find((size) => size.id === id) ?? sizes[0];
}
