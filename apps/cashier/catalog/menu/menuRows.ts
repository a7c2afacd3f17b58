import { pickName } from '@meradin/domain/catalog/localizedName';
import { upcEanAlias } from '@meradin/domain/catalog/upcEanAlias';
import { PREPAID_TIME } from '@meradin/domain/rental/setup/prepaidTime';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { isIngredient } from '../isIngredient';
import { barcodeMatches } from '../scanCode';

type Searched = Pick<CatalogItem, 'name_localized' | 'sku' | 'barcode' | 'variants' | 'tags'>;

/** By which a scanner finds it, or one of its sizes. */
const codesOf = ({ sku, barcode, variants = [] }: Searched) =>
  [{ sku, barcode }, ...variants.filter(({ archived_at }) => !archived_at)].flatMap((each) => [
    each.sku,
    each.barcode,
  ]);

/** `query` in lower case. */
export function matchesSearch(item: Searched, query: string): boolean {
  if (!query) return true;
  const alias = upcEanAlias(query);
  return [...Object.values(item.name_localized), ...(item.tags ?? []), ...codesOf(item)].some(
    (text) => text && (text.toLowerCase().includes(query) || text === alias),
  );
}

/** What is on sale comes before what isn't any more. */
export function itemOfCode(code: string, items: readonly CatalogItem[]): CatalogItem | undefined {
  const found = items.filter((item) => codesOf(item).some((own) => barcodeMatches(own, code)));
  return found.find(({ archived_at }) => !archived_at) ?? found[0];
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
