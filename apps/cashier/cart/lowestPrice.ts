import type { CatalogItem } from '@meradin/wire/catalog/items';
import { type Priced, unitPrice } from './newLine';

/** What a tile names: the least that one costs in this order. With sizes nobody pays the item's own price. */
export function lowestPrice(item: CatalogItem, priced: Priced): number {
  const sizes = (item.variants ?? []).filter(({ archived_at }) => !archived_at);
  if (sizes.length < 2) return unitPrice(item, priced);
  return Math.min(...sizes.map((size) => unitPrice(item, priced, size)));
}
