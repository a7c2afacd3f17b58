import { pickName } from '@meradin/domain/catalog/localizedName';
import { PREPAID_TIME } from '@meradin/domain/rental/setup/prepaidTime';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { isIngredient } from '../isIngredient';

/** `query` in lower case. */
export function matchesSearch(item: Pick<CatalogItem, 'name_localized' | 'sku'>, query: string): boolean {
  if (!query) return true;
  return [...Object.values(item.name_localized), item.sku].some((text) =>
    text?.toLowerCase().includes(query),
  );
}

/** Those that are counted stand in the stock. */
const isInStock = (item: CatalogItem): boolean =>
  isIngredient(item) && !item.archived_at && item.is_inventory_tracked === true;

/** What was or is on the menu, by name; and ingredients that are found nowhere else. */
export const menuItems = (items: readonly CatalogItem[], locale: string): CatalogItem[] =>
  items
    .filter((item) => !isInStock(item) && item.kind !== PREPAID_TIME)
    // Rules of a language would take seconds for a long menu on a small tablet.
    .map((item) => ({ item, key: pickName(item, locale).toLowerCase() }))
    .sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0))
    .map(({ item }) => item);
