import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import { patchItem } from '../../api/catalog/itemWrites';
import { catalogLists } from '../catalogStore';

/** What is weighed by the gram is priced by a hundred of them here. */
const eachOf = (unit: string | undefined) => (unit === '100g' ? 100 : 1);

/** What stands on the menu, by the names that the lists know. */
export function itemsByName(): ReadonlyMap<string, CatalogItem> {
  const items = catalogLists.get()?.items ?? [];
  return new Map(
    items.flatMap((item) =>
      item.archived_at ? [] : [[nameKey(item.name_localized['id-ID']), item] as const],
    ),
  );
}

/** Its price as the lists say it; undefined where it is sold by sizes, or weighed in another way. */
export function priceOnMenu(
  { kind, sole_variant_id, weight_unit_label, unit_price_minor }: CatalogItem,
  { unit }: { unit?: string },
): number | undefined {
  const weighed = kind === 'weight' ? (weight_unit_label === 'gram' ? '100g' : weight_unit_label) : undefined;
  return sole_variant_id && weighed === unit ? unit_price_minor * eachOf(unit) : undefined;
}

export const changePriceOnMenu = (id: string, { unit }: { unit?: string }, price: number) =>
  patchItem(id, { unit_price_minor: Math.floor(price / eachOf(unit)) });

/**
 * What an earlier press has made, whose answer got lost, costs what the owner has typed since. `asked`: the names that
 * weren't on the menu when they were picked.
 */
export async function followPrices(
  requests: readonly SeedMenuRequest[],
  asked: ReadonlySet<string>,
): Promise<void> {
  const there = itemsByName();
  for (const seed of requests.flatMap(({ items }) => items)) {
    const item = there.get(nameKey(seed.name_id));
    if (!item || !asked.has(nameKey(seed.name_id))) continue;
    const price = priceOnMenu(item, seed);
    if (price !== undefined && price !== seed.price_minor) {
      await changePriceOnMenu(item.id, seed, seed.price_minor);
    }
  }
}
