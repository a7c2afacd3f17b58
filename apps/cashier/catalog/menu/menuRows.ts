import { pickName } from '@meradin/domain';
import type { CatalogItem } from '@meradin/wire/items';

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
export const menuItems = (items: readonly CatalogItem[], locale: string): CatalogItem[] => {
  const { compare } = new Intl.Collator(locale, { numeric: true, sensitivity: 'base' });
  const named = items
    .filter((item) => !isIngredient(item))
    .map((item) => ({ item, name: pickName(item, locale) }));
  return named.sort((a, b) => compare(a.name, b.name)).map(({ item }) => item);
};
