import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';

/** `query` in lower case. */
export function matchesSearch(item: Pick<CatalogItem, 'name_localized' | 'sku'>, query: string): boolean {
  if (!query) return true;
  return [...Object.values(item.name_localized), item.sku].some((text) =>
    text?.toLowerCase().includes(query),
  );
}

/** Ingredients are stock, not menu: they are never sold and counted in a unit of their own. */
const isIngredient = ({ is_sellable, base_unit_label }: CatalogItem) => !is_sellable && !!base_unit_label;

/** What was or is on the menu, by name. */
export const menuItems = (items: readonly CatalogItem[], locale: string): CatalogItem[] =>
  items
    .filter((item) => !isIngredient(item))
    // Rules of a language would take seconds for a long menu on a small tablet.
    .map((item) => ({ item, key: pickName(item, locale).toLowerCase() }))
    .sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0))
    .map(({ item }) => item);
